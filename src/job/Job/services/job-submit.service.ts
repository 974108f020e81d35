import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { BaseError } from '@/errors/base-error';
import { HttpError, isAnsweredWith, UnclearAnswerError } from '@/errors/http-error';
import { JobHistoryDatabaseService } from '@/job/JobHistory/services/job-history-database.service';
import { asMadeHere } from '@/job/JobHistory/services/job-history-changes';
import { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentService } from '@/job/component/services/component.service';
import type { ChangeLogEntity, ChangeType } from '@/shared/changeLog/model/change-log.entity';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { FailedRuns } from '@/shared/changeLog/services/failed-runs';
import { SubmitService } from '@/shared/changeLog/services/submit.service';
import {
  FileSubmitService,
  areDelayed,
  type FileDestination,
} from '@/shared/document/services/file-submit.service';
import { JobCreateStatus } from '@/shared/model/types';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { SqlStatement } from '@/tools/database/sql';
import type { JobDocumentLinkEntity } from '../model/job-document-link.entity';
import { JobEntity } from '../model/job.entity';
import { JobApiService } from './job-api.service';
import { describeArrival, describeReunion, SENT_WITH_NEW_JOB } from './job-arrival';
import { JobDatabaseService } from './job-database.service';
import { JobDocumentLinkDatabaseService } from './job-document-link-database.service';
import { JobService } from './job.service';

/** A new job and what was done on it before it was stored. */
const NEVER_CHANGED = ['CreateJob', 'CreateJobFinalized'];

/** It may have too many requests today; one that never takes pictures must not keep the job. */
const RUNS_FOR_BUSY_SERVER = 5;

/** Brings jobs that were made or moved on the device, and their pictures, to the server. */
@Injectable({ providedIn: 'root' })
export class JobSubmitService {
  private readonly jobs = inject(JobService);
  private readonly table = inject(JobDatabaseService);
  private readonly pictures = inject(JobDocumentLinkDatabaseService);
  private readonly api = inject(JobApiService);
  private readonly jobHistories = inject(JobHistoryDatabaseService);
  private readonly components = inject(ComponentService);
  private readonly units = inject(UnitService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly submitter = inject(SubmitService);
  private readonly files = inject(FileSubmitService);
  private readonly failedRuns = inject(FailedRuns);
  private readonly translate = inject(TranslateService);

  private readonly pictureDestination: FileDestination<JobDocumentLinkEntity> = {
    createDocument: (picture) => this.api.CreateDocument(picture),
    keepDocumentNo: ({ guid }, documentNo) => this.pictures.keepDocumentNo(guid, documentNo),
    send: async (picture, file) => {
      const { guid } = await this.api.sendFile(picture, file);
      await this.pictures.markAsUploaded(picture, guid);
    },
    // Its change is that of its job.
    refuse: (picture, reason, error) => this.refusePicture(picture, reason, error),
  };

  /** New jobs whose picture the server has just refused. */
  private readonly awaitingPicture = new Set<string>();
  /** New jobs with pictures that go when all else has gone. */
  private readonly delayed = new Set<string>();
  /** Why pictures did not go, by their guids. */
  private readonly refusals = new Map<string, string>();

  async submitJobs(): Promise<void> {
    const jobs = await this.table.getJobsToSubmit();
    const ready = jobs.filter(
      ({ guid }) => !this.awaitingPicture.has(guid) && !this.delayed.has(guid),
    );
    await this.submitter.submitEach(
      ready,
      (job) => this.submit(job),
      (job, reason) => this.changeLog.markRefused(job.guid, reason, getCarriedTypes(job)),
    );
  }

  /** The pictures taken for new jobs: they go there with the job, and never later. */
  async submitJobDocuments(): Promise<void> {
    this.awaitingPicture.clear();
    this.delayed.clear();
    this.refusals.clear();
    const pictures = await this.pictures.getJobDocumentsForSubmit();
    if (!areDelayed(pictures)) {
      await this.files.submitFiles(pictures, this.pictureDestination);
      return;
    }
    for (const { jobGuid } of pictures) {
      const hasEndedRun = await this.failedRuns.hasFailed('upload', jobGuid ?? '');
      if (!hasEndedRun) this.delayed.add(jobGuid ?? '');
    }
  }

  async getDelayedPictures(): Promise<JobDocumentLinkEntity[]> {
    const pictures = await this.pictures.getJobDocumentsForSubmit();
    return areDelayed(pictures) ? pictures : [];
  }

  /** The pictures, and then their jobs, with them or without. When the run ends here, the next one goes without. */
  async submitDelayedJobs(pictures: readonly JobDocumentLinkEntity[]): Promise<void> {
    for (const guid of this.delayed) await this.failedRuns.count('upload', guid);
    const waitedFor = pictures.filter(({ jobGuid }) => this.delayed.has(jobGuid ?? ''));
    await this.files.submitDelayedFiles(waitedFor, {
      ...this.pictureDestination,
      refuse: async ({ guid }, reason) => void this.refusals.set(guid, reason),
    });
    this.delayed.clear();
    await this.submitJobs();
  }

  /** The components that were moved, each to where it was moved last: that may be done on several jobs. */
  async getComponentGpsCoordinates(): Promise<ComponentEntity[]> {
    const moves = await this.changeLog.getPending(['ComponentGPSCoordinate']);
    const jobs = await this.table.getJobsWithUpdatedComponentGpsCoordinates();
    const jobOf = new Map(jobs.map((job) => [job.guid, job]));
    const inOrder = moves.flatMap((move) => jobOf.get(move.primaryReferenceGuid ?? '') ?? []);
    const moved = new Map(inOrder.map((job) => [job.componentGuid, job]));
    return [...moved.values()].map((job) =>
      Object.assign(new ComponentEntity(), {
        guid: job.componentGuid,
        componentNo: job.componentNo,
        unitGuid: job.unitGuid,
        gpsLatitude: job.componentGPSLatitude,
        gpsLongitude: job.componentGPSLongitude,
      }),
    );
  }

  submitComponentGpsCoordinates(components: readonly ComponentEntity[]): Promise<void> {
    return this.submitter.submitEach(
      components,
      (component) => this.components.updateGpsComponent(component),
      ({ guid }, reason) => this.changeLog.markRefused(guid, reason, ['ComponentGPSCoordinate']),
    );
  }

  /**
   * What the server does not take today, it may take tomorrow: the job waits for the next run, but only once, and
   * a little longer for a busy server. Work without its picture is better than no work.
   */
  private async refusePicture(picture: JobDocumentLinkEntity, reason: string, error: BaseError) {
    const jobGuid = picture.jobGuid ?? picture.guid;
    const patience = isAnsweredWith(error, 401, 429) ? RUNS_FOR_BUSY_SERVER : 1;
    const mayWait =
      error instanceof HttpError &&
      (await this.failedRuns.count('picture', picture.guid)) <= patience;
    if (!mayWait) {
      this.refusals.set(picture.guid, reason);
      return;
    }
    this.awaitingPicture.add(jobGuid);
    await this.changeLog.markRefused(jobGuid, reason);
  }

  private async submit(due: JobEntity): Promise<void> {
    const { guid, unitGuid, createStatus } = due;
    const unit = unitGuid ? await this.units.getByGuid(unitGuid) : undefined;
    if (unit) this.submitter.requireUnit(unit);
    const carried = getCarriedTypes(due);
    const changes = await this.table.inTurn(async () => {
      const pending = await this.changeLog.getPendingOf(guid);
      const due = pending.filter(({ changeType }) => carried.includes(changeType));
      await this.changeLog.markOnTheirWay(due);
      return due;
    });
    const job = await this.jobs.getByGuid(guid);
    if (!job) return;
    if (createStatus === JobCreateStatus.New) {
      await this.submitNew(job, changes, unit?.unitNo);
      return;
    }
    // Of a job that the server knows, it takes the position and nothing else.
    await this.api.postAppSubmit(job, unit?.unitNo);
    await this.table.batch(this.changeLog.sentStatements(changes));
  }

  private async submitNew(
    job: JobEntity,
    changes: readonly ChangeLogEntity[],
    unitNo: string | null | undefined,
  ): Promise<void> {
    const { guid, jobHistory } = job;
    const serverGuid = await this.postNew(job, unitNo);
    const copy = serverGuid === guid ? undefined : await this.table.getByGuid(serverGuid);
    // A server that knows the job from an earlier attempt need not read it again: what can have changed since goes
    // by itself, once a download has brought the job's number.
    const first = changes.find(({ changeType }) => changeType === 'CreateJob')?.syncLock;
    const told = changes.filter(
      ({ changeType, syncLock }) =>
        !first ||
        NEVER_CHANGED.includes(changeType) ||
        (changeType === 'JobGPSCoordinate' && syncLock === first),
    );
    const isHistoryTold = told.some(({ objectGuid }) => objectGuid === jobHistory?.guid);
    const leftBehind = (job.documents ?? []).filter(isUnsent);
    await this.table.inTurn(() =>
      this.table.batch([
        ...this.changeLog.sentStatements(told),
        ...(copy ? describeReunion(job, copy) : describeArrival(guid, serverGuid)),
        ...this.changeLog.updateChangeLogToNewGuid(guid, serverGuid),
        ...(isHistoryTold ? this.jobHistories.acceptLines(jobHistory!) : []),
        ...leftBehind.flatMap((picture) => this.leaveBehind(picture, job.name)),
      ]),
    );
    for (const picture of leftBehind) {
      await this.changeLog.markRefused(picture.guid, this.explain(picture));
    }
  }

  /**
   * Answers with the job's guid on the server. One that has not arrived would go with the next download: after an
   * empty answer it is sent once more, which makes no second one; a server that never says anything is believed then.
   */
  private async postNew(job: JobEntity, unitNo: string | null | undefined): Promise<string> {
    const { guid, jobNo } = job;
    const needsAnswer = !(await this.failedRuns.hasFailed('silence', guid));
    try {
      // A job without a number is new to the server, and goes with the general token.
      const scope = jobNo ? unitNo : undefined;
      return (await this.api.postAppSubmit(asNewJob(job), scope, needsAnswer)) ?? guid;
    } catch (error) {
      if (error instanceof UnclearAnswerError) await this.failedRuns.count('silence', guid);
      throw error;
    }
  }

  private leaveBehind(picture: JobDocumentLinkEntity, displayName?: string | null): SqlStatement[] {
    const { guid: objectGuid } = picture;
    return [
      ...this.changeLog.changeStatements({ objectGuid, changeType: 'JobPicture', displayName }),
      this.changeLog.refusalStatement(objectGuid, this.explain(picture)),
    ];
  }

  private explain({ guid }: JobDocumentLinkEntity): string {
    const text = this.translate.instant('Job.PictureLeftBehind') as string;
    return [this.refusals.get(guid), text].filter(Boolean).join('\n');
  }
}

/** Of a job that the server knows, only its position goes here. */
const getCarriedTypes = ({ createStatus }: JobEntity): ChangeType[] =>
  createStatus === JobCreateStatus.New ? SENT_WITH_NEW_JOB : ['JobGPSCoordinate'];

const isUnsent = ({ fileLocation, uploaded, markDeleted }: JobDocumentLinkEntity) =>
  !!fileLocation && !uploaded && !markDeleted;

/** It names no picture whose file the server does not have. */
function asNewJob(job: JobEntity): JobEntity {
  const { jobNo, jobHistory, documents } = job;
  return Object.assign(new JobEntity(), job, {
    jobNo: jobNo ?? '',
    documents: documents?.filter((document) => !isUnsent(document)),
    jobHistory: jobHistory && asMadeHere(jobHistory),
  });
}
