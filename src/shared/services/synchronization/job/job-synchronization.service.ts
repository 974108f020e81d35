import { Injectable, inject } from '@angular/core';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobListService } from '@/job/Job/services/job-list.service';
import { requireWholeJob } from '@/job/Job/services/job-tree';
import { JobSubmitService } from '@/job/Job/services/job-submit.service';
import { JobService } from '@/job/Job/services/job.service';
import { JobHistoryPictureService } from '@/job/JobHistory/services/job-history-picture.service';
import { JobHistorySubmitService } from '@/job/JobHistory/services/job-history-submit.service';
import { ComponentService } from '@/job/component/services/component.service';
import { JobGroupService } from '@/job/jobGroup/services/job-group.service';
import { ResourceService } from '@/job/resource/services/resource.service';
import { FailedRuns } from '@/shared/changeLog/services/failed-runs';
import { nextPaint } from '@/tools/next-paint';
import {
  type AreaSynchronizer,
  type DelayedSubmit,
  SynchronizationBase,
  type SynchronizationStep,
} from '../synchronization-base';

/** The job area's share of a run, for the oldest servers. */
@Injectable({ providedIn: 'root' })
export class JobSynchronizationService extends SynchronizationBase implements AreaSynchronizer {
  private readonly jobs = inject(JobService);
  private readonly jobSubmit = inject(JobSubmitService);
  private readonly jobLists = inject(JobListService);
  private readonly jobHistories = inject(JobHistorySubmitService);
  private readonly jobHistoryPictures = inject(JobHistoryPictureService);
  private readonly failedRuns = inject(FailedRuns);
  private readonly components = inject(ComponentService);
  private readonly resources = inject(ResourceService);
  private readonly jobGroups = inject(JobGroupService);
  /** The jobs that the server has listed in this run, in whatever state they came. */
  private listed?: readonly string[];

  async addSubmitTasks(steps: SynchronizationStep[]): Promise<void> {
    steps.push(
      this.submitJobDocuments(),
      this.submitJobs(),
      await this.submitComponentsGpsCoordinates(),
      this.submitJobHistoriesPictures(),
      await this.submitJobHistories(),
    );
  }

  async getDelayedSubmit(): Promise<DelayedSubmit | undefined> {
    const ofJobs = await this.jobSubmit.getDelayedPictures();
    const ofHistories = await this.jobHistoryPictures.getDelayedPictures();
    if (ofJobs.length + ofHistories.length === 0) return undefined;
    const awaiting = await this.getAwaitingPicture();
    return async () => {
      for (const guid of awaiting) await this.failedRuns.count('upload', guid);
      await this.jobSubmit.submitDelayedJobs(ofJobs);
      await this.jobHistoryPictures.submitDelayedPictures(ofHistories);
      await this.jobHistories.submitJobHistories();
    };
  }

  /** Those go for whose work they had stayed: it is in the office now. */
  async removeUnlistedJobs(): Promise<void> {
    if (this.listed) await this.jobs.removeUnlisted(this.listed);
  }

  /** The steps of all servers in their order. Each variant makes those that its servers are the first to know. */
  async addTasks(steps: SynchronizationStep[]): Promise<void> {
    const all = [
      this.retrieveResources(),
      this.retrieveJobGroups(),
      this.retrieveExpectedFaults?.(),
      this.retrieveComponents(),
      this.retrieveJobLists(),
      this.retrieveJobTemplates?.(),
      this.cleanUpMSDocumentCache?.(),
      this.retrieveShowJobsOnMapTemplate?.(),
    ];
    steps.push(...all.filter((step) => step !== undefined));
  }

  retrieveExpectedFaults?(): SynchronizationStep;
  retrieveJobTemplates?(): SynchronizationStep;
  cleanUpMSDocumentCache?(): SynchronizationStep;
  retrieveShowJobsOnMapTemplate?(): SynchronizationStep;

  submitJobDocuments(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingJobPictures', () =>
      this.jobSubmit.submitJobDocuments(),
    );
  }

  submitJobs(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingJobs', () => this.jobSubmit.submitJobs());
  }

  /** The components are selected now: a job that is sent before them may come back with another guid. */
  async submitComponentsGpsCoordinates(): Promise<SynchronizationStep> {
    const moved = await this.jobSubmit.getComponentGpsCoordinates();
    return this.createStep('Synchronization.SubmitComponents', () =>
      this.jobSubmit.submitComponentGpsCoordinates(moved),
    );
  }

  submitJobHistoriesPictures(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingJobHistoriesPictures', () =>
      this.jobHistoryPictures.submitPictures(),
    );
  }

  async submitJobHistories(): Promise<SynchronizationStep> {
    const delayed = await this.getAwaitingPicture();
    return this.createStep('Synchronization.SubmittingJobHistories', () =>
      this.jobHistories.submitJobHistories(delayed),
    );
  }

  /**
   * With a delayed picture goes the end of its job: a server may take nothing more once that is finished. When the
   * run ends there all the same, the next one does not wait for the picture.
   */
  private async getAwaitingPicture(): Promise<Set<string>> {
    const awaiting = new Set<string>();
    for (const { jobHistoryGuid } of await this.jobHistoryPictures.getDelayedPictures()) {
      const guid = jobHistoryGuid ?? '';
      if (!(await this.failedRuns.hasFailed('upload', guid))) awaiting.add(guid);
    }
    return awaiting;
  }

  retrieveResources(): SynchronizationStep | undefined {
    const resources = this.translate.instant('Resource.Resources');
    return this.retrieveForUnit('Synchronization.RetrievingResources', resources, this.resources, {
      keepDeleted: true,
    });
  }

  retrieveJobGroups(): SynchronizationStep | undefined {
    const jobGroups = this.translate.instant('JobGroup.JobGroups');
    return this.retrieveForUnit('Synchronization.RetrievingJobGroups', jobGroups, this.jobGroups);
  }

  retrieveComponents(): SynchronizationStep {
    const component = this.translate.instant('Component.Component');
    return this.retrieveForUnit(
      'Synchronization.RetrievingComponents',
      component,
      this.components,
      { isLarge: true },
    );
  }

  retrieveJobLists(): SynchronizationStep {
    return this.createFetchingStep(
      'Synchronization.RetrievingJobLists',
      async (takeTurn) => {
        const answer = await this.jobLists.retreiveAllJobs();
        await takeTurn();
        this.jobLists.followChanges();
        await this.persistJobLists(answer);
      },
      { isLarge: true },
    );
  }

  private async persistJobLists(answer: JobEntity[]): Promise<void> {
    this.listed = undefined;
    const received = this.server.expectList(answer);
    const jobs = this.damage.readEach(received, this.translate.instant('Job.Job'), requireWholeJob);
    await nextPaint();
    // An answer that cannot be read at all takes the place of nothing.
    if (jobs.length === 0 && received.length > 0) return;
    const whole = new Set<JobEntity | null>(jobs);
    const damaged = received.flatMap((job) => (whole.has(job) ? [] : (job?.guid ?? [])));
    await this.jobs.replaceJobs(jobs, damaged);
    this.listed = [...jobs.map(({ guid }) => guid), ...damaged];
  }
}
