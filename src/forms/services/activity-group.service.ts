import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { ActivityGroupEntity } from '../model/activity-group.entity';
import { ActivityGroupApiService } from './activity-group-api.service';
import { ActivityGroupDatabaseService } from './activity-group-database.service';

@Injectable({ providedIn: 'root' })
export class ActivityGroupService extends BusinessBaseService<ActivityGroupEntity> {
  protected readonly databaseService = inject(ActivityGroupDatabaseService);
  protected readonly apiService = inject(ActivityGroupApiService);

  getActivityGroups(): Promise<ActivityGroupEntity[]> {
    return this.databaseService.getActivityGroups();
  }
}
