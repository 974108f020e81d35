import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { JobHistoryItemEntity } from '../model/job-history-item.entity';

@Injectable({ providedIn: 'root' })
export class JobHistoryItemDatabaseService extends BaseDatabaseEntity<JobHistoryItemEntity> {
  readonly dbTableName = 'jobHistoryItem';
  readonly newAble = JobHistoryItemEntity;
}
