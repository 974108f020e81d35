import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { isRefusedByServer } from '@/errors/http-error';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { SubmitService } from '@/shared/changeLog/services/submit.service';
import { ErrorSeverity, JobCreateStatus } from '@/shared/model/types';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryApiService } from './job-history-api.service';
import { Arrivals, type Asked } from './job-history-arrival';
import {
  asMadeHere,
  hasAllAmounts,
  hasChangedAmounts,
  isBookedTwice,
  takesBackUnheard,
  toChanges,
} from './job-history-changes';
import { JobHistoryDatabaseService } from './job-history-database.service';
import { JobHistoryPictureService } from './job-history-picture.service';
import { JobHistoryService } from './job-history.service';

/** A server that counts otherwise than we think must not keep a run going for ever. */
const MAX_CORRECTIONS = 2;

const AMOUNTS = ['ManHour', 'SparePart'];

/** A registration as it was read, with the changes that it carries to the server. */
interface Submission extends Asked {
  changes: ChangeLogEntity[];
  /** Its guid on the server, which has answered this attempt. */
  serverGuid?: string;
}

/** Tells the server what was registered on jobs since the last run. */
@Injectable({ providedIn: 'root' })
export class JobHistorySubmitService {
  private readonly jobHistories = inject(JobHistoryService);
  private readonly table = inject(JobHistoryDatabaseService);
  private readonly api = inject(JobHistoryApiService);
  private readonly pictures = inject(JobHistoryPictureService);
  private readonly units = inject(UnitService);
  private readonly userRights = inject(UserRightService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly submitter = inject(SubmitService);
  private readonly translate = inject(TranslateService);

  /** One after another, the longest unchanged first. What must go once more follows in another round. */
  async submitJobHistories(
    delayed: ReadonlySet<string | null | undefined> = new Set(),
  ): Promise<void> {
    const atStart = new Arrivals(this.api);
    let waiting = (await this.table.getPendingGuids()).filter((guid) => !delayed.has(guid));
    for (let round = 0; waiting.length > 0; round++) {
      const unchecked: Submission[] = [];
      const again: string[] = [];
      await this.submitter.submitEach(
        waiting.map((guid) => ({ guid })),
        async ({ guid }) => {
          const submission = await this.submit(guid, atStart);
          if (!submission) return;
          if (round < MAX_CORRECTIONS && mayCountTwice(submission)) unchecked.push(submission);
          else again.push(...(await this.finish(submission)));
        },
      );
      waiting = [...again, ...(await this.check(unchecked))];
    }
  }

  private async submit(guid: string, atStart: Arrivals): Promise<Submission | undefined> {
    const job = await this.table.getJobGuid({ guid });
    if (!job) throw this.createError('JobHistory.JobMissing');
    if (job.createStatus === JobCreateStatus.New) {
      await this.changeLog.markWaiting(guid);
      return undefined;
    }
    const unit = await this.units.getUnitForEntity((await this.table.getByGuid(guid))!);
    const unitNo = this.submitter.requireUnit(unit);
    const { changes, wasOnItsWay } = await this.takeChanges(guid);
    if (changes.length === 0) return undefined;
    const jobHistory = await this.read(guid);
    const changed = new Set([
      ...changes.map(({ objectGuid }) => objectGuid),
      ...(jobHistory.createdOnClient ? guidsOfLines(jobHistory) : []),
    ]);
    const submission: Submission = { jobHistory, changed, changes, unitNo };
    // A registration that goes whole, or adds nothing, may arrive any number of times.
    if (wasOnItsWay && isAddedUp(submission)) {
      if (await this.hasArrived(submission, atStart)) return submission;
      submission.jobHistory = await this.read(guid);
    }
    this.holdBackEnd(submission);
    Object.assign(submission.jobHistory, { unit, jobGuid: job.guid });
    submission.serverGuid = await this.post(submission);
    return submission;
  }

  /** From now on nobody knows whether the server has these changes, until it answers. */
  private async takeChanges(guid: string) {
    // A picture travels with its registration once the server has its file; until then it waits alone.
    const waiting = new Set(await this.pictures.getWaitingGuids(guid));
    const pending = await this.changeLog.getPendingOf(guid);
    const changes = pending.filter(({ objectGuid }) => !waiting.has(objectGuid));
    await this.changeLog.markOnTheirWay(changes);
    return { changes, wasOnItsWay: changes.some(({ syncLock }) => syncLock) };
  }

  private async read(guid: string): Promise<JobHistoryEntity> {
    const jobHistory = (await this.jobHistories.getByGuid(guid))!;
    const pictures = jobHistory.jobHistoryPictures?.filter(({ uploaded }) => uploaded);
    return Object.assign(jobHistory, { jobHistoryPictures: pictures });
  }

  /**
   * The last attempt ended without an answer, and may have arrived all the same. Differences that were
   * sent again would then count twice, so they are taken from what the server has now. True when it has all.
   */
  private async hasArrived(submission: Submission, atStart: Arrivals): Promise<boolean> {
    const { jobHistory, changes, changed } = submission;
    const arrival = await atStart.find(submission);
    if (!arrival) throw this.createError('JobHistory.ArrivalUnknown');
    const { amounts, isFinal } = arrival;
    const isSameState = isFinal === (jobHistory.status === 'Final');
    const isAll =
      (isFinal && listLate(changes).length === 0) ||
      (changes.every(({ changeType }) => AMOUNTS.includes(changeType)) &&
        !takesBackUnheard(jobHistory, changed));
    if (isSameState && isAll && hasAllAmounts(jobHistory, changed, amounts)) return true;
    await this.table.batch(this.table.acceptAmounts(amounts));
    return false;
  }

  /**
   * Of a finished job only those hear more who may look at job histories. For everybody else the amounts
   * go first, while the server still tells what it has of them, and the end of the job follows alone.
   */
  private holdBackEnd(submission: Submission): void {
    const { jobHistory, changes } = submission;
    if (jobHistory.status !== 'Final' || !isAddedUp(submission)) return;
    if (this.userRights.haveJobHistoryUserRights()) return;
    Object.assign(jobHistory, { status: 'Open', finalizedDate: null });
    submission.changes = changes.filter(({ changeType }) => changeType !== 'Finalized');
  }

  private async post(submission: Submission): Promise<string | undefined> {
    const { jobHistory, changed, unitNo } = submission;
    try {
      return await this.api.postAppSubmit(
        jobHistory.createdOnClient ? asMadeHere(jobHistory) : toChanges(jobHistory, changed),
        unitNo,
      );
    } catch (error) {
      // A server may refuse whatever comes for a finished job, also from the one who has just finished it.
      if (!isRefusedByServer(error) || !(await this.hasFinished(submission))) throw error;
      await this.leaveOutLate(submission, (error as Error).message);
      return undefined;
    }
  }

  /** The job was finished without them, and they wait where the user finds them. */
  private async leaveOutLate(submission: Submission, reason: string): Promise<void> {
    const late = listLate(submission.changes);
    submission.changes = submission.changes.filter((change) => !late.includes(change));
    for (const { objectGuid } of late) {
      await this.changeLog.takeOffTheWay(objectGuid);
      await this.changeLog.markRefused(objectGuid, reason);
    }
  }

  /** Whether this very registration has finished the job on the server. */
  private async hasFinished(submission: Submission): Promise<boolean> {
    const { jobHistory, changed, changes } = submission;
    const { guid, createdOnClient } = jobHistory;
    if (jobHistory.status !== 'Final' || !changed.has(guid)) return false;
    // Remarks and pictures leave no trace by which they could be found again.
    const isOnlyEnd = changes.every(({ objectGuid }) => objectGuid === guid);
    if (!createdOnClient && !isOnlyEnd && !hasChangedAmounts(jobHistory, changed)) return false;
    const arrival = await new Arrivals(this.api).findFinished({
      ...submission,
      isClosed: true,
    });
    return !!arrival?.isFinal && hasAllAmounts(jobHistory, changed, arrival.amounts);
  }

  /**
   * When a used connection breaks, browsers and Android send the request again without telling anyone.
   * Answers with the registrations that must go once more.
   */
  private async check(submissions: Submission[]): Promise<string[]> {
    const now = new Arrivals(this.api);
    const again: string[] = [];
    for (const submission of submissions) {
      const { jobHistory, changed } = submission;
      const { guid, status } = jobHistory;
      const arrival = await (status === 'Final'
        ? now.findFinished(submission)
        : now.find(submission));
      if (arrival && isBookedTwice(jobHistory, changed, arrival.amounts)) {
        // The next attempt puts right what the server has too much.
        await this.table.batch(this.table.acceptAmounts(arrival.amounts));
        await this.changeLog.takeOffTheWay(guid);
        again.push(guid);
      } else {
        again.push(...(await this.finish(submission)));
      }
    }
    return again;
  }

  /** Answers with the registration when the end of the job is still to be told. */
  private async finish(submission: Submission): Promise<string[]> {
    const { jobHistory, changed, changes, serverGuid } = submission;
    const { guid, createdOnClient, status } = jobHistory;
    const sent = createdOnClient ? undefined : changed;
    await this.table.batch([
      ...this.changeLog.sentStatements(changes),
      ...this.table.acceptLines(jobHistory, sent),
      ...(serverGuid ? this.table.acceptHistory(guid, serverGuid) : []),
      ...this.pictures.updateJobhistoryGuidOnPictures({ guid }, { guid: serverGuid }),
      // What has changed meanwhile, and pictures that still wait for their file, follow it.
      ...this.changeLog.updateChangeLogToNewGuid(guid, serverGuid ?? guid),
    ]);
    const stored = await this.table.getByGuid(serverGuid ?? guid);
    return stored?.status === 'Final' && status !== 'Final' ? [stored.guid] : [];
  }

  private createError(key: string): BaseError {
    return new BaseError(this.translate.instant(key), ErrorSeverity.Warning);
  }
}

/**
 * Remarks and pictures that an earlier attempt did not carry: it cannot have brought them, and the server does not
 * tell whether it has them.
 */
function listLate(changes: readonly ChangeLogEntity[]): ChangeLogEntity[] {
  if (!changes.some(({ syncLock }) => syncLock)) return [];
  return changes.filter(
    ({ syncLock, changeType }) => !syncLock && ['Images', 'Remarks'].includes(changeType),
  );
}

/** The server adds the amounts of its own registrations each time they come. */
function isAddedUp({ jobHistory, changed }: Submission): boolean {
  return !jobHistory.createdOnClient && hasChangedAmounts(jobHistory, changed);
}

function mayCountTwice(submission: Submission): boolean {
  return !!submission.serverGuid && isAddedUp(submission);
}

function guidsOfLines({ resources, items }: JobHistoryEntity): string[] {
  return [...(resources ?? []), ...(items ?? [])].map(({ guid }) => guid);
}
