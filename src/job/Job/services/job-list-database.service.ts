import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { statement } from '@/tools/database/sql';
import { JobListEntity } from '../model/job-list.entity';

@Injectable({ providedIn: 'root' })
export class JobListDatabaseService extends BaseDatabaseEntity<JobListEntity> {
  /** The list of the jobs made on this device; the server does not know it. */
  static readonly UNSYNCED_JOB_LIST_GUID = 'dd2bc1d0-b23e-4a1a-8a19-8dcceaa8c635';

  readonly dbTableName = 'jobList';
  readonly newAble = JobListEntity;

  override deleteAllStatements() {
    return [
      statement(
        'DELETE FROM jobList WHERE guid <> ?',
        JobListDatabaseService.UNSYNCED_JOB_LIST_GUID,
      ),
    ];
  }
}
