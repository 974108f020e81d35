import { Injectable, inject } from '@angular/core';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import type { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import { JobHistoryResourceDatabaseService } from './job-history-resource-database.service';

/** The hours that are registered on stored jobs. */
@Injectable({ providedIn: 'root' })
export class JobHistoryResourceService extends LocalBusinessService<JobHistoryResourceEntity> {
  protected readonly databaseService = inject(JobHistoryResourceDatabaseService);
  private readonly changeLog = inject(JobChangeLogService);

  /** The server hears of the hours with the next run. */
  override async updateOrInsertEntity(
    registration: JobHistoryResourceEntity,
  ): Promise<JobHistoryResourceEntity> {
    await this.changeLog.insertChangeLogForJobHistoryResource(registration);
    return registration;
  }

  /** The row stays until the server knows. */
  markDeleted(registration: JobHistoryResourceEntity): Promise<JobHistoryResourceEntity> {
    return this.updateOrInsertEntity(Object.assign(registration, { deleted: true }));
  }
}
