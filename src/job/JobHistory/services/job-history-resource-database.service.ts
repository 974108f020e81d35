import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { JobHistoryResourceEntity } from '../model/job-history-resource.entity';

@Injectable({ providedIn: 'root' })
export class JobHistoryResourceDatabaseService extends BaseDatabaseEntity<JobHistoryResourceEntity> {
  readonly dbTableName = 'jobHistoryResource';
  readonly newAble = JobHistoryResourceEntity;
}
