import { computed, Directive, inject, signal } from '@angular/core';
import { JobComponentBase } from '@/job/Job/components/job-component.base';
import { JobCreatorService } from '@/job/Job/services/job-creator.service';
import { NavigationService } from '@/tools/navigation.service';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryService } from '../services/job-history.service';

/**
 * A screen that registers work on a job: on a stored one, where every change is stored at once, or
 * (in create mode) on the one that is being made, whose draft it changes in memory alone.
 */
@Directive()
export abstract class JobHistoryComponentBase extends JobComponentBase {
  protected readonly jobHistoryService = inject(JobHistoryService);
  protected readonly jobCreator = inject(JobCreatorService);
  private readonly navigation = inject(NavigationService);

  protected readonly createMode = computed(() => !this.jobGuid());
  protected readonly jobHistory = signal<JobHistoryEntity | undefined>(undefined);
  protected readonly canEditJobHistory = signal(false);

  private saving: Promise<unknown> = Promise.resolve();

  protected goBack() {
    if (this.createMode()) {
      this.jobCreator.setCreateJobMode();
      return this.navigation.NavigateMain('JobLists/create');
    }
    return this.navigation.NavigateMain(`JobList/${this.jobListGuid()}/Job/${this.jobGuid()}`);
  }

  /** Whoever comes next, the job screen or a log-out, finds all that was registered here stored. */
  async canDeactivate(): Promise<boolean> {
    await this.saving;
    return this.createMode() ? this.jobCreator.canDeactivate() : true;
  }

  /** Builds what the screen shows of the job history. */
  protected abstract afterJobHistorySet(jobHistory: JobHistoryEntity): Promise<void>;

  /** What a dialog has just confirmed is still to be stored when the dialog closes. */
  protected override alone(action: () => Promise<void>): Promise<void> {
    return this.finishBeforeLeaving(super.alone(action));
  }

  protected finishBeforeLeaving<T>(change: Promise<T>): Promise<T> {
    this.saving = Promise.allSettled([this.saving, change]);
    return change;
  }

  protected override async loadJob(): Promise<void> {
    if (!this.createMode()) return super.loadJob();
    this.job.set(this.jobCreator.getJobDraft());
    await this.afterJobLoaded();
    this.dataAvailable.set(true);
  }

  protected override async afterJobLoaded(): Promise<void> {
    const jobHistory = this.job()?.jobHistory ?? undefined;
    this.jobHistory.set(jobHistory);
    if (!jobHistory) return;
    this.canEditJobHistory.set(this.createMode() || this.jobHistoryService.canEdit(jobHistory));
    await this.afterJobHistorySet(jobHistory);
  }
}
