import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { ComponentService } from '@/job/component/services/component.service';
import { AlertService } from '@/shared/services/alert.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { isEmpty, isNullOrEmpty, isNullOrUndefined } from '@/tools/values';
import type { JobEntity } from '../model/job.entity';
import { JobChangeLogService } from './job-change-log.service';
import { JobService } from './job.service';

/**
 * Holds the one job that is being made on the device. All screens of its making work on this very
 * object; nothing of it is stored before the user saves it.
 */
@Injectable({ providedIn: 'root' })
export class JobCreatorService {
  private readonly jobs = inject(JobService);
  private readonly jobHistories = inject(JobHistoryService);
  private readonly components = inject(ComponentService);
  private readonly changeLog = inject(JobChangeLogService);
  private readonly settings = inject(GlobalSettingsBase);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);

  private jobDraft?: JobEntity;
  private createJobMode = false;

  getJobDraft(): JobEntity | undefined {
    return this.jobDraft;
  }

  setJobDraft(job: JobEntity | undefined): void {
    this.jobDraft = job;
  }

  /** The next step goes to another screen of the same job: it may be left without a question. */
  setCreateJobMode(): void {
    this.createJobMode = true;
  }

  /** Whoever leaves the making of a job is asked whether to save it; false keeps the user there. */
  async canDeactivate(): Promise<boolean> {
    const staysWithJob = this.createJobMode;
    this.createJobMode = false;
    return staysWithJob || this.saveJobBeforeLeave();
  }

  async hasBrokenRules(job: JobEntity): Promise<boolean> {
    return (
      (await this.jobHistories.hasBrokenRules(job.jobHistory, job)) ||
      (await this.jobs.hasBrokenRules(job)) ||
      isNullOrEmpty(job.componentGuid)
    );
  }

  /** False when the user thinks better of it. */
  async saveJob(job: JobEntity): Promise<boolean> {
    const { warnOnMissingResource } = await this.settings.getOptions();
    if (warnOnMissingResource && isEmpty(job.resources)) {
      if (!(await this.ask('Job.CreateJobNoRessourceWarrning'))) return false;
    }
    if (job.jobHistory) job.jobHistory.status = 'Final';
    await this.setDocumentGroup(job);
    await this.jobs.updateOrInsertEntity(job);
    await this.logChanges(job);
    this.jobDraft = undefined;
    return true;
  }

  private async saveJobBeforeLeave(): Promise<boolean> {
    const job = this.jobDraft;
    if (!job || !(await this.ask('Job.SaveJobBeforeLeave'))) return true;
    if (await this.hasBrokenRules(job)) {
      this.alerts.translateTitleAndShow('General.Title', this.text('Job.CantSaveJob'));
      return false;
    }
    return this.saveJob(job);
  }

  /** The pictures of a job are filed with its component's documents. */
  private async setDocumentGroup(job: JobEntity): Promise<void> {
    const component = job.componentGuid && (await this.components.getByGuid(job.componentGuid));
    if (!component) return;
    const pictures = [...(job.jobDocuments ?? []), ...(job.jobHistory?.jobHistoryPictures ?? [])];
    for (const picture of pictures) picture.documentGroupNo = component.documentGroupNo;
  }

  private async logChanges(job: JobEntity): Promise<void> {
    const { changeLog } = this;
    const { jobHistory, componentGPSLatitude, componentGPSLongitude } = job;
    for (const picture of jobHistory?.jobHistoryPictures ?? []) {
      await changeLog.createChangeLogForPictures(picture);
    }
    if (!isNullOrUndefined(componentGPSLatitude) && !isNullOrUndefined(componentGPSLongitude)) {
      await changeLog.insertChangeLogForChangeJobComponentGPSCoordinates(job);
    }
    await changeLog.insertChangeLogForCreateJob(job.guid, job.name, jobHistory?.guid);
    if (jobHistory) {
      await changeLog.insertChangeLogForJobHistory(jobHistory.guid, 'CreateJobFinalized', job.guid);
    }
  }

  private ask(question: string): Promise<boolean | undefined> {
    return this.alerts.showConfirmationDialog(this.text('General.Title'), this.text(question));
  }

  private text(key: string): string {
    return this.translate.instant(key) as string;
  }
}
