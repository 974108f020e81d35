import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { ActivityGroupEntity } from '../model/activity-group.entity';

@Injectable({ providedIn: 'root' })
export class ActivityGroupDatabaseService extends BaseDatabaseEntity<ActivityGroupEntity> {
  readonly dbTableName = 'activityGroup';
  readonly newAble = ActivityGroupEntity;

  getActivityGroups(): Promise<ActivityGroupEntity[]> {
    return this.getAll({ order: { activityGroupNo: 'ASC' } });
  }
}
