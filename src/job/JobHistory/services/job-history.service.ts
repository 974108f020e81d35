import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { ComponentService } from '@/job/component/services/component.service';
import { ErrorSeverity } from '@/shared/model/types';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import type { UserEntity } from '@/shared/user/model/user.entity';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { UserService } from '@/shared/user/services/user.service';
import { getNewDateToday, toRecordDate } from '@/tools/date-helpers';
import { newGuid } from '@/tools/guid';
import { isNullOrEmpty } from '@/tools/values';
import { JobHistoryPictureEntity } from '../model/job-history-picture.entity';
import { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import { JobHistoryResponseEntity } from '../model/job-history-response.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import {
  chooseGoverningGroups,
  isItemUsageMissing,
  isOverdueRemarkMissing,
  type JobGroupRules,
} from './job-group-rules';
import { JobHistoryDatabaseService } from './job-history-database.service';
import type { Lists } from './job-history-kinds';
import { JobHistoryPictureService } from './job-history-picture.service';
import { hasRemark, sumManhours, sumQuantities, withoutDeleted } from './job-history-totals';

/** What is registered on a job: hours, remarks, items and pictures, and what of it must not be missing. */
@Injectable({ providedIn: 'root' })
export class JobHistoryService extends LocalBusinessService<JobHistoryEntity> {
  protected readonly databaseService = inject(JobHistoryDatabaseService);
  private readonly pictures = inject(JobHistoryPictureService);
  private readonly changeLog = inject(JobChangeLogService);
  private readonly components = inject(ComponentService);
  private readonly users = inject(UserService);
  private readonly userRights = inject(UserRightService);
  private readonly globalSettings = inject(GlobalSettingsBase);
  private readonly translate = inject(TranslateService);

  /** With all that is registered on it. */
  override async getByGuid(guid: string): Promise<JobHistoryEntity | undefined> {
    const jobHistory = await this.databaseService.getByGuid(guid);
    if (!jobHistory) return undefined;
    const [resources, responses, items, jobHistoryPictures] = await Promise.all([
      this.databaseService.getResources(jobHistory),
      this.databaseService.getResponses(jobHistory),
      this.databaseService.getItems(jobHistory),
      this.pictures.getPictures(jobHistory),
    ]);
    const lists = { resources, responses, items, jobHistoryPictures } satisfies Lists;
    return Object.assign(jobHistory, lists);
  }

  deleteObsolete(): Promise<void> {
    return this.databaseService.deleteObsolete();
  }

  canEdit({ status }: JobHistoryEntity): boolean {
    return status !== 'Final';
  }

  getTotalResourceCount({ resources }: JobHistoryEntity): number {
    return withoutDeleted(resources).length;
  }

  getTotalResponseCount({ responses }: JobHistoryEntity): number {
    return withoutDeleted(responses).length;
  }

  getPictureCount({ jobHistoryPictures }: JobHistoryEntity): number {
    return jobHistoryPictures?.length ?? 0;
  }

  getTotalManhoursUsed({ resources }: JobHistoryEntity): number {
    return sumManhours(withoutDeleted(resources));
  }

  getTotalItemQuantity({ items }: JobHistoryEntity): number {
    return sumQuantities(items ?? []);
  }

  async isMissingMandatoryResources(jobHistory: JobHistoryEntity): Promise<boolean> {
    const options = await this.globalSettings.getOptions(jobHistory.unitGuid);
    return !!options.resourceMandatoryJobHistory && this.getTotalManhoursUsed(jobHistory) <= 0;
  }

  async isMissingMandatoryRemark(jobHistory: JobHistoryEntity): Promise<boolean> {
    const options = await this.globalSettings.getOptions(jobHistory.unitGuid);
    return !!options.jobHistoryRemarkMandatory && !hasRemark(jobHistory);
  }

  /** A job that is being made here has no stored groups yet: its own links decide. */
  async isMissingMandatoryItemUsage(job: JobEntity, jobHistory: JobHistoryEntity) {
    const groups = job.createStatus ? (job.jobGroups ?? []) : await this.getGoverningGroups(job);
    return isItemUsageMissing(groups, jobHistory);
  }

  /** The caller has set the job's overdue days. */
  async isMissingOverdueRequireRemark(job: JobEntity): Promise<boolean> {
    return isOverdueRemarkMissing(await this.getGoverningGroups(job), job);
  }

  async getRegistrationsForCurrentUser({ resources }: JobHistoryEntity) {
    const { userNo } = await this.getUser();
    return withoutDeleted(resources).filter(({ resourceNo }) => resourceNo === userNo);
  }

  async getRegistrationsForOtherUsers({ resources }: JobHistoryEntity) {
    const { userNo } = await this.getUser();
    return (resources ?? []).filter(({ resourceNo }) => resourceNo !== userNo);
  }

  async getTotalManhoursUsedByCurrentUser(jobHistory: JobHistoryEntity): Promise<number> {
    return sumManhours(await this.getRegistrationsForCurrentUser(jobHistory));
  }

  /** The user's hours of the local day on which the date falls. */
  async getExistingRegistrationForDate(date: Date, jobHistory: JobHistoryEntity) {
    const day = toRecordDate(date).slice(0, 10);
    const registrations = await this.getRegistrationsForCurrentUser(jobHistory);
    return registrations.find(({ resourceDoneDate }) => resourceDoneDate?.startsWith(day));
  }

  /** Neither stored nor on the job history yet, and without hours. */
  async createJobHistoryResourceForCurrentUser(jobHistory: JobHistoryEntity) {
    const user = await this.users.getLoggedInUserForUnit(jobHistory.unitGuid);
    if (!user) throw this.describeMissingUser();
    return this.createJobHistoryResource(jobHistory, user.guid, user.userNo, user.name);
  }

  createJobHistoryResource(
    { guid: jobHistoryGuid, unitGuid }: JobHistoryEntity,
    resourceGuid: string | null | undefined,
    resourceNo: string | null | undefined,
    resourceName: string | null | undefined,
    resourceDoneDate?: string,
  ): JobHistoryResourceEntity {
    return Object.assign(new JobHistoryResourceEntity(), {
      guid: newGuid(),
      guidForReferencedObject: resourceGuid,
      jobHistoryGuid,
      unitGuid,
      resourceNo,
      resourceName,
      resourceDoneDate,
      createdOnClient: true,
    });
  }

  /** Every planned resource finds its line in the new job history; the hours are still to be entered. */
  async transferResourcesFromJob(job: JobEntity, jobHistory: JobHistoryEntity): Promise<void> {
    const { registerHoursOverDays } = await this.globalSettings.getOptions(jobHistory.unitGuid);
    const doneDate = registerHoursOverDays ? getNewDateToday().toISOString() : undefined;
    const planned = (job.resources ?? []).map(({ resourceGuid, resourceNo, resourceName }) =>
      this.createJobHistoryResource(jobHistory, resourceGuid, resourceNo, resourceName, doneDate),
    );
    jobHistory.resources = [...(jobHistory.resources ?? []), ...planned];
  }

  /** The job's text becomes the user's remark on its new job history. */
  async transferRemarkFromJob({ text }: JobEntity, jobHistory: JobHistoryEntity): Promise<void> {
    if (isNullOrEmpty(text)) return;
    const remark = await this.createNewResponse(jobHistory);
    jobHistory.responses = [Object.assign(remark, { text, deleted: false })];
  }

  /** The remark that the user edits: a new one counts, and is stored, once it has a text. */
  async getLatestResponsesForCurrentUser(jobHistory: JobHistoryEntity) {
    const { guid } = await this.getUser();
    const own = jobHistory.responses?.find(({ createUserGuid }) => createUserGuid === guid);
    if (own) return own;
    const remark = await this.createNewResponse(jobHistory);
    jobHistory.responses = [remark, ...(jobHistory.responses ?? [])];
    return remark;
  }

  async getOtherResponses(jobHistory: JobHistoryEntity): Promise<JobHistoryResponseEntity[]> {
    const own = await this.getLatestResponsesForCurrentUser(jobHistory);
    return withoutDeleted(jobHistory.responses).filter(({ guid }) => guid !== own.guid);
  }

  async isResponseFromCurrentUser({ createUserGuid }: JobHistoryResponseEntity): Promise<boolean> {
    return createUserGuid === (await this.getUser()).guid;
  }

  /** Adds the picture to the job history, and stores it unless the job is still being made. */
  async createNewPictureEntity(
    fileLocation: string,
    jobHistory: JobHistoryEntity,
    componentGuid: string | null | undefined,
    createMode: boolean,
  ): Promise<JobHistoryPictureEntity> {
    const component = componentGuid ? await this.components.getByGuid(componentGuid) : undefined;
    const picture = Object.assign(new JobHistoryPictureEntity(), {
      guid: newGuid(),
      parentGuid: jobHistory.guid,
      jobHistoryGuid: jobHistory.guid,
      unitGuid: jobHistory.unitGuid,
      documentGroupNo: component?.documentGroupNo,
      fileLocation,
      uploaded: false,
    });
    if (!createMode) await this.changeLog.createChangeLogForPictures(picture);
    jobHistory.jobHistoryPictures = [...(jobHistory.jobHistoryPictures ?? []), picture];
    return picture;
  }

  private async createNewResponse({ guid: jobHistoryGuid, unitGuid }: JobHistoryEntity) {
    const { guid: createUserGuid, userNo, name: userName } = await this.getUser();
    return Object.assign(new JobHistoryResponseEntity(), {
      guid: newGuid(),
      createUserGuid,
      userNo,
      userName,
      jobHistoryGuid,
      unitGuid,
      createDate: getNewDateToday().toISOString(),
      createdOnClient: true,
      deleted: true,
    });
  }

  private async getGoverningGroups(job: JobEntity): Promise<JobGroupRules[]> {
    const groups = this.userRights.haveJobGroupUserRights()
      ? await this.databaseService.getJobGroupFromJob(job)
      : [];
    return chooseGoverningGroups(groups, job);
  }

  private async getUser(): Promise<UserEntity> {
    const user = await this.users.getLoggedInUser();
    if (!user) throw this.describeMissingUser();
    return user;
  }

  private describeMissingUser(): BaseError {
    return new BaseError(this.translate.instant('JobHistory.NoUserForUnit'), ErrorSeverity.Warning);
  }
}
