import { Injectable, inject } from '@angular/core';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import type { JobHistoryResourceEntity } from '../model/job-history-resource.entity';

/** The hours that are registered on stored jobs. */
@Injectable({ providedIn: 'root' })
export class JobHistoryResourceService {
  private readonly changeLog = inject(JobChangeLogService);

  /** The server hears of the hours with the next run. */
  storeWithChange(registration: JobHistoryResourceEntity): Promise<void> {
    return this.changeLog.insertChangeLogForJobHistoryResource(registration);
  }

  /** The row stays until the server knows. */
  markDeleted(registration: JobHistoryResourceEntity): Promise<void> {
    return this.storeWithChange(Object.assign(registration, { deleted: true }));
  }
}
