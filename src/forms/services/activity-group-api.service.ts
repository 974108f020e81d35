import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { ActivityGroupEntity } from '../model/activity-group.entity';

@Injectable({ providedIn: 'root' })
export class ActivityGroupApiService extends ApiBaseService<ActivityGroupEntity> {
  protected readonly apiControllerName = 'ActivityGroups';
  protected readonly entityNameKey = 'ActivityGroup.ActivityGroup';
  protected readonly searchColumnsForEntity = ['ActivityGroupNo', 'Name'];
}
