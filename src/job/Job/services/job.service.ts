import { Injectable, inject } from '@angular/core';
import { JobFormTemplateService } from '@/forms/services/job-form-template.service';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { ComponentService } from '@/job/component/services/component.service';
import type { ItemEntity } from '@/job/item/model/item.entity';
import type { DocumentLinkBaseEntity } from '@/shared/document/model/document-link-base.entity';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { FoundRows } from '@/tools/found-rows';
import { newGuid } from '@/tools/guid';
import { groupBy, isEmpty, isNullOrEmpty } from '@/tools/values';
import { JobDocumentLinkEntity } from '../model/job-document-link.entity';
import type { JobHit } from '../model/job-hit';
import type { JobEntity, JobRow } from '../model/job.entity';
import { JobApiService } from './job-api.service';
import { JobChangeLogService } from './job-change-log.service';
import { JobDatabaseService } from './job-database.service';
import { countUnapprovedForms, sortForms } from './job-forms';
import { calculateCoordinatesSINCOS, getPointDistance } from './job-position';
import { JobProgressService } from './job-progress.service';
import { getOverdueDays, getStatus, getStatusImage, waitsForFormerJob } from './job-status';

/** What is registered on a job, as far as it can be mandatory. */
export type JobHistoryPart = 'timeUsed' | 'remark' | 'items';

/** What keeps a job from being finalized, with the alert that says so, in the order in which users hear of it. */
const OBSTACLES = {
  overdueRemark: 'createOverdueremarkRequireAlert',
  timeUsed: 'createMissingResourcesAlert',
  remark: 'createMissingRemarksAlert',
  forms: 'createMissingFormsAlert',
  items: 'createMissingItemUsageMandatory',
} as const satisfies Record<JobHistoryPart | 'overdueRemark' | 'forms', string>;

/** The jobs on the device as users work on them. */
@Injectable({ providedIn: 'root' })
export class JobService extends LocalBusinessService<JobEntity> {
  protected readonly databaseService = inject(JobDatabaseService);
  private readonly api = inject(JobApiService);
  private readonly progress = inject(JobProgressService);
  private readonly jobHistories = inject(JobHistoryService);
  private readonly formTemplates = inject(JobFormTemplateService);
  private readonly components = inject(ComponentService);
  private readonly changeLog = inject(JobChangeLogService);
  private readonly globalSettings = inject(GlobalSettingsBase);
  private readonly userRights = inject(UserRightService);

  /** The job that lists mark. */
  lastOpenedGuid?: string;

  /** With all its parts. Its overdue days depend on the day, so who shows them sets them. */
  override async getByGuid(guid: string): Promise<JobEntity | undefined> {
    const job = await this.databaseService.getByGuid(guid);
    if (!job) return undefined;
    const table = this.databaseService;
    const { jobHistoryGuid } = job;
    const [jobHistory, relatedJobs, ...parts] = await Promise.all([
      jobHistoryGuid ? this.jobHistories.getByGuid(jobHistoryGuid) : job.jobHistory,
      job.isMainJob ? table.getRelatedJobs(job) : undefined,
      table.getResources(job),
      table.getProcedures(job),
      table.getDocuments(job),
      table.getMSDocuments(job),
      this.formTemplates.getJobFormTemplates(job),
      table.getJobGroups(job),
      table.getExpectedFaults(job),
      table.getItems(job),
    ]);
    [
      job.resources,
      job.jobProcedures,
      job.documents,
      job.managementSystemDocuments,
      job.jobFormTemplates,
      job.jobGroups,
      job.expectedFaults,
      job.items,
    ] = parts;
    Object.assign(job, { jobHistory, relatedJobs }, sortForms(job));
    this.setStatus(job);
    return job;
  }

  /** The server's jobs take the place of the stored ones, but for those that came damaged. */
  replaceJobs(jobs: readonly JobEntity[], damaged?: readonly string[]): Promise<void> {
    return this.databaseService.replaceJobTree(jobs, damaged);
  }

  /** Jobs that the server lists no longer have stayed for the work on them: they go once nothing waits any more. */
  removeUnlisted(listed: readonly string[]): Promise<void> {
    return this.databaseService.removeUnlisted(listed);
  }

  setOverdueDays(job: JobRow): void {
    job.overdueDays = getOverdueDays(job);
  }

  setStatus(job: JobRow): void {
    job.status = getStatus(job);
    job.statusImageString = getStatusImage(job);
  }

  populateStatusAndOverdueDays(job: JobRow): void {
    this.setOverdueDays(job);
    this.setStatus(job);
  }

  /** List by list: a job shows under each of its lists, and one that is on none not at all. */
  async searchOnJobLists(text: string, isQr = false): Promise<FoundRows<JobHit>> {
    const found = await this.databaseService.searchOnJobLists(text, isQr);
    const hits = new Map(
      [...groupBy(found, 'jobListGuid').values()]
        .flat()
        .map((hit) => [`${hit.jobListGuid} ${hit.jobGuid}`, hit]),
    );
    const read = async (guids: readonly string[]): Promise<JobHit[]> => {
      const wanted = guids.map((guid) => ({ guid, ...hits.get(guid)! }));
      const jobs = await this.databaseService.getForList(wanted.map(({ jobGuid }) => jobGuid));
      const jobOf = new Map(this.withStatus(jobs).map((job) => [job.guid, job]));
      return wanted.flatMap(({ guid, jobGuid, jobListGuid, jobListName }) => {
        const job = jobOf.get(jobGuid);
        return job ? { guid, job, jobList: { guid: jobListGuid, name: jobListName } } : [];
      });
    };
    return new FoundRows([...hits.keys()], read).withFirst();
  }

  async searchLikeOnJobList(text: string, jobListGuid: string, isQr = false) {
    const jobs = await this.databaseService.searchLikeOnJobList(text, jobListGuid, isQr);
    return jobs.convert(async (read) => this.withStatus(read)).withFirst();
  }

  /** The main jobs that have a position, nearest first. */
  async getAllJobsWithCoordinates(latitude: number, longitude: number): Promise<JobRow[]> {
    const position = calculateCoordinatesSINCOS(latitude, longitude);
    return this.withStatus(await this.databaseService.getAllWithCoordinates(position));
  }

  async searchLikeAllJobsWithCoordinates(
    latitude: number,
    longitude: number,
    text: string,
    isQr = false,
  ): Promise<JobRow[]> {
    const position = calculateCoordinatesSINCOS(latitude, longitude);
    return this.withStatus(
      await this.databaseService.searchLikeAllWithCoordinates(position, text, isQr),
    );
  }

  updatePointDistance(latitude: number, longitude: number, job: JobEntity): void {
    job.pointDistance = getPointDistance(calculateCoordinatesSINCOS(latitude, longitude), job);
  }

  getTotalManhours(job: JobEntity | undefined): number {
    const planned = (job?.resources ?? []).filter(({ deleted }) => !deleted);
    return planned.reduce((sum, { manHours }) => sum + (Number(manHours) || 0), 0);
  }

  /** Each planned item once; one that is not on the device cannot be offered. */
  getDistinctItemsFromJob({ items }: JobEntity): ItemEntity[] {
    const planned = (items ?? []).flatMap(({ item }) => item ?? []);
    return [...new Map(planned.map((item) => [item.guid, item])).values()];
  }

  /** The job's status must be set. */
  async canActivate(job: JobEntity): Promise<boolean> {
    if (job.status !== 'NotActivated') return false;
    return !waitsForFormerJob(job) && this.formsToHandleBeforeProceeding(job) === 0;
  }

  async canFinalize(job: JobEntity | undefined): Promise<boolean> {
    if (job?.status !== 'Activated' || !job.jobHistory) return false;
    return (await this.findObstacle(job)) === undefined;
  }

  /** What must be done before an activated job can be finalized: the alert that says so. */
  async findObstacle(job: JobEntity) {
    this.setOverdueDays(job);
    const isMissing: Record<keyof typeof OBSTACLES, boolean> = {
      ...(await this.findMissingOnJobHistory(job)),
      overdueRemark: await this.jobHistories.isMissingOverdueRequireRemark(job),
      forms: this.formsToHandleBeforeProceeding(job) > 0,
    };
    const obstacles = Object.keys(OBSTACLES) as (keyof typeof OBSTACLES)[];
    const first = obstacles.find((obstacle) => isMissing[obstacle]);
    return first && OBSTACLES[first];
  }

  formsToHandleBeforeProceeding(job: JobEntity): number {
    return countUnapprovedForms(job);
  }

  /** Whether it may be activated is asked before. Afterwards the job is to be read again. */
  async activate(job: JobEntity): Promise<JobEntity> {
    await this.progress.activate(job);
    return job;
  }

  /** Whether it may be finalized is asked before. Afterwards the job is to be read again. */
  async finalizeJob(job: JobEntity, doneDate: Date): Promise<JobEntity> {
    await this.progress.finalize(job, doneDate);
    return job;
  }

  async isMissingMandatoryResources({ resources, unitGuid }: JobEntity): Promise<boolean> {
    const { resourcesMandatory } = await this.globalSettings.getOptions(unitGuid);
    return !!resourcesMandatory && this.userRights.haveResourceUserRights() && isEmpty(resources);
  }

  async isMissingMandatoryJobGroup({ jobGroups, unitGuid }: JobEntity): Promise<boolean> {
    const { jobGroupMandatory } = await this.globalSettings.getOptions(unitGuid);
    return !!jobGroupMandatory && this.userRights.haveJobGroupUserRights() && isEmpty(jobGroups);
  }

  async isMissingMandatoryResponsible({
    responsibleUserGuid,
    unitGuid,
  }: JobEntity): Promise<boolean> {
    const { responsibleMandatoryOnJob } = await this.globalSettings.getOptions(unitGuid);
    return (
      !!responsibleMandatoryOnJob &&
      this.userRights.haveResourceUserRights() &&
      isNullOrEmpty(responsibleUserGuid)
    );
  }

  /** The rules for a job that is made on the device. */
  async hasBrokenRules(job: JobEntity | undefined): Promise<boolean> {
    if (!job) return false;
    return (
      (await this.isMissingMandatoryResources(job)) ||
      (await this.isMissingMandatoryJobGroup(job)) ||
      (await this.isMissingMandatoryResponsible(job))
    );
  }

  /** Whoever finalizes a job is held to it, and whoever makes one that is done already. */
  async findMissingOnJobHistory(job: JobEntity): Promise<Record<JobHistoryPart, boolean>> {
    return {
      timeUsed: await this.isJobHistoryMissingMandatoryResources(job),
      remark: await this.isJobHistoryMissingMandatoryRemark(job),
      items: await this.isJobHistoryMissingMandatoryItemUsage(job),
    };
  }

  async isJobHistoryMissingMandatoryResources({ jobHistory }: JobEntity): Promise<boolean> {
    return !!jobHistory && this.jobHistories.isMissingMandatoryResources(jobHistory);
  }

  async isJobHistoryMissingMandatoryRemark({ jobHistory }: JobEntity): Promise<boolean> {
    return !!jobHistory && this.jobHistories.isMissingMandatoryRemark(jobHistory);
  }

  async isJobHistoryMissingMandatoryItemUsage(job: JobEntity): Promise<boolean> {
    const { jobHistory } = job;
    return !!jobHistory && this.jobHistories.isMissingMandatoryItemUsage(job, jobHistory);
  }

  async updateJobGPSCoordinates(job: JobEntity): Promise<JobEntity> {
    await this.changeLog.insertChangeLogForChangeJobGPSCoordinates(job);
    return job;
  }

  async updateComponentGPSCoordinates(job: JobEntity): Promise<JobEntity> {
    await this.changeLog.insertChangeLogForChangeJobComponentGPSCoordinates(job);
    return job;
  }

  /** Adds the picture to the job, with which it is stored later. */
  async createNewPictureEntity(fileLocation: string, job: JobEntity): Promise<void> {
    const { componentGuid, guid, unitGuid } = job;
    const component = componentGuid ? await this.components.getByGuid(componentGuid) : undefined;
    const picture = Object.assign(new JobDocumentLinkEntity(), {
      guid: newGuid(),
      parentGuid: guid,
      jobGuid: guid,
      unitGuid,
      fileLocation,
      uploaded: false,
      source: 'Job',
      documentGroupNo: component?.documentGroupNo,
    });
    job.documents = [...(job.documents ?? []), picture];
  }

  getJobDocumentUrl(
    { documentNo, canConvertToPdf }: DocumentLinkBaseEntity,
    jobNo: string | null | undefined,
  ): string {
    const [job, document] = [jobNo, documentNo].map((number) => encodeURIComponent(number ?? ''));
    return this.api.buildUrl(`${job}/documents/${document}/${canConvertToPdf ? 'pdf' : 'file'}`);
  }

  private withStatus<Jobs extends readonly JobRow[]>(jobs: Jobs): Jobs {
    for (const job of jobs) this.populateStatusAndOverdueDays(job);
    return jobs;
  }
}
