import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { JobHistoryResponseEntity } from '../model/job-history-response.entity';

@Injectable({ providedIn: 'root' })
export class JobHistoryResponseDatabaseService extends BaseDatabaseEntity<JobHistoryResponseEntity> {
  readonly dbTableName = 'jobHistoryResponse';
  readonly newAble = JobHistoryResponseEntity;
}
