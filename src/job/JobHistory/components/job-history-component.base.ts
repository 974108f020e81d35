import { Directive, inject, signal } from '@angular/core';
import { JobComponentBase } from '@/job/Job/components/job-component.base';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryService } from '../services/job-history.service';

/**
 * A screen that registers work on a job: on a stored one, where every change is stored at once, or
 * (in create mode) on the one that is being made, whose draft it changes in memory alone.
 */
@Directive()
export abstract class JobHistoryComponentBase extends JobComponentBase {
  protected readonly jobHistoryService = inject(JobHistoryService);

  protected readonly jobHistory = signal<JobHistoryEntity | undefined>(undefined);
  protected readonly canEditJobHistory = signal(false);

  /** Builds what the screen shows of the job history. */
  protected afterJobHistorySet(_jobHistory: JobHistoryEntity): void | Promise<void> {
    // Some screens show what came with it.
  }

  protected override async afterJobLoaded(): Promise<void> {
    const jobHistory = this.job()?.jobHistory ?? undefined;
    this.jobHistory.set(jobHistory);
    // The screen of the job says what has become of it.
    if (!jobHistory) return this.goBack();
    this.canEditJobHistory.set(this.createMode() || this.jobHistoryService.canEdit(jobHistory));
    await this.afterJobHistorySet(jobHistory);
  }
}
