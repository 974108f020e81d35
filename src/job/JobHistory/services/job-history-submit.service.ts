import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { HttpError, isRefusedByServer } from '@/errors/http-error';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { SubmitService } from '@/shared/changeLog/services/submit.service';
import { ErrorSeverity, JobCreateStatus } from '@/shared/model/types';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryApiService } from './job-history-api.service';
import { Arrivals } from './job-history-arrival';
import { asMadeHere, tells, toChanges } from './job-history-changes';
import { JobHistoryDatabaseService } from './job-history-database.service';
import { findAddedLate, hasAllAmounts, isBookedTwice } from './job-history-lines';
import { JobHistoryPictureService } from './job-history-picture.service';
import { JobHistoryService } from './job-history.service';
import {
  ask,
  guidsOf,
  isAmount,
  isEnd,
  listLate,
  listRepeated,
  listSent,
  mayCountTwice,
  without,
  type Submission,
} from './job-history-submission';

/** A server that counts otherwise than we think must not keep a run going for ever. */
const MAX_CORRECTIONS = 2;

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

  /**
   * One after another, in the order in which they were first changed. What must go once more follows in another
   * round. Of those whose pictures are delayed all goes but the end of the job, after which a server may take nothing
   * more.
   */
  async submitJobHistories(
    delayed: ReadonlySet<string | null | undefined> = new Set(),
  ): Promise<void> {
    let waiting = await this.table.getPendingGuids();
    let arrivals = new Arrivals(this.api);
    for (let round = 0; waiting.length > 0; round++) {
      const unchecked: Submission[] = [];
      const again: string[] = [];
      await this.submitter.submitEach(
        waiting.map((guid) => ({ guid })),
        async ({ guid }) => {
          const submission = await this.submit(guid, delayed.has(guid), arrivals);
          if (!submission) return;
          if (round < MAX_CORRECTIONS && mayCountTwice(submission)) unchecked.push(submission);
          else again.push(...(await this.finish(submission)));
        },
        ({ guid }, reason, error) => this.refuse(guid, reason, error),
      );
      arrivals = new Arrivals(this.api);
      for (const submission of unchecked) {
        // What the server has too much is put right when it goes once more. When it refuses to say, the changes stay
        // on their way, and the next run asks again.
        const isTwice = await unlessRefused(this.hasArrivedTwice(submission, arrivals));
        if (isTwice) again.push(submission.jobHistory.guid);
        else if (isTwice === false) again.push(...(await this.finish(submission)));
      }
      waiting = again;
    }
  }

  private async submit(
    guid: string,
    isDelayed: boolean,
    arrivals: Arrivals,
  ): Promise<Submission | undefined> {
    const job = await this.table.getJobGuid({ guid });
    if (!job) throw this.createError('JobHistory.JobMissing');
    if (job.createStatus === JobCreateStatus.New) {
      await this.changeLog.markWaiting(guid);
      return undefined;
    }
    const stored = (await this.table.getByGuid(guid))!;
    const unit = await this.units.getUnitForEntity(stored);
    const unitNo = this.submitter.requireUnit(unit);
    // What the user has given up must not begin the job in the office.
    if ((await this.isGivenUp(stored)) && (await arrivals.isUntouched(job.guid, unitNo))) {
      const { table, changeLog } = this;
      await table.batch([table.deleteStatement(guid), ...changeLog.forgetAllOf(guid)]);
      return undefined;
    }
    await this.settleDoubts(stored, unitNo, arrivals);
    const { pending, later, isOpen } = await this.table.inTurn(() =>
      this.takeChanges(stored, isDelayed),
    );
    if (pending.length === 0) return undefined;

    const jobHistory = without(guidsOf(later), (await this.jobHistories.getByGuid(guid))!);
    if (isOpen) Object.assign(jobHistory, { status: 'Open', finalizedDate: null });
    const body = {
      ...(jobHistory.createdOnClient
        ? asMadeHere(jobHistory)
        : toChanges(jobHistory, guidsOf(pending))),
      unit,
      jobGuid: job.guid,
    };
    const changes = pending.filter((change) => tells(body, change));
    const isPart = !isDelayed && (isOpen || later.length > 0);
    const submission: Submission = { jobHistory, unitNo, changes, body, isPart };
    submission.serverGuid = await this.post(submission);
    return submission;
  }

  /** Of a registration made here, the server has to hear nothing but deletions. */
  private async isGivenUp({ guid, createdOnClient }: JobHistoryEntity): Promise<boolean> {
    const changes = createdOnClient ? await this.changeLog.getPendingOf(guid) : [];
    return changes.length > 0 && changes.every(({ objectDeleted }) => objectDeleted);
  }

  /**
   * An attempt without an answer may have arrived all the same. Differences that were sent again would then count
   * twice, so they are taken from what the server has now.
   */
  private async settleDoubts(
    { guid, createdOnClient }: JobHistoryEntity,
    unitNo: string,
    arrivals: Arrivals,
  ): Promise<void> {
    const changes = await this.changeLog.getPendingOf(guid);
    const underWay = changes.filter(({ syncLock }) => syncLock);
    // A registration that goes whole, or adds nothing, may arrive any number of times.
    if (underWay.length === 0 || createdOnClient || !changes.some(isAmount)) return;
    const jobHistory = (await this.jobHistories.getByGuid(guid))!;
    const booked = await arrivals.find(ask(jobHistory, unitNo, guidsOf(changes)));
    const taken = underWay.filter((change) => change.taken);
    if (!booked && taken.length < underWay.length) {
      throw this.createError('JobHistory.ArrivalUnknown');
    }
    const late = booked ? findAddedLate(jobHistory, booked, taken) : [];
    await this.table.inTurn(async () =>
      this.table.batch([
        ...(booked ? await this.table.joinBooked(guid, booked) : []),
        ...this.changeLog.sentStatements(taken.filter((change) => !late.includes(change))),
      ]),
    );
  }

  /** From now on nobody knows whether the server has these changes, until it answers. */
  private async takeChanges(
    { guid, status, createdOnClient }: JobHistoryEntity,
    isDelayed: boolean,
  ): Promise<{ pending: ChangeLogEntity[]; later: ChangeLogEntity[]; isOpen: boolean }> {
    // A picture travels with its registration once the server has its file; until then it waits alone.
    const waiting = new Set(await this.pictures.getWaitingGuids(guid));
    const changes = await this.changeLog.getPendingOf(guid);
    const ready = changes.filter(({ objectGuid }) => !waiting.has(objectGuid));
    const isTold = status === 'Final' && !ready.some((each) => isEnd(each) && !each.syncLock);
    // The server may take nothing more: all that is left goes together, with the picture.
    if (isDelayed && isTold) return { pending: [], later: [], isOpen: false };
    // A server that knows a registration from an earlier attempt need not read it again: what was done since goes
    // by itself.
    const isRepeated = createdOnClient && ready.some(({ syncLock }) => syncLock);
    const later = isRepeated ? ready.filter(({ syncLock }) => !syncLock) : [];
    // Of a finished job only those hear more who may look at job histories. For everybody else the amounts go
    // first, while the server still tells what it has of them, and the end of the job follows alone.
    const isBlind = !createdOnClient && !this.userRights.haveJobHistoryUserRights();
    const isOpen =
      later.some(isEnd) || (ready.some(isEnd) && (isDelayed || (isBlind && ready.some(isAmount))));
    const pending = ready.filter((change) => !later.includes(change) && !(isOpen && isEnd(change)));
    await this.changeLog.markOnTheirWay(pending);
    return { pending, later, isOpen };
  }

  private async post(submission: Submission): Promise<string | undefined> {
    const { body, unitNo } = submission;
    try {
      return await this.api.postAppSubmit(body, unitNo);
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
    const { jobHistory, changes, unitNo, body } = submission;
    const { guid, createdOnClient } = jobHistory;
    if (body.status !== 'Final' || !changes.some(({ objectGuid }) => objectGuid === guid)) {
      return false;
    }
    // Remarks and pictures leave no trace by which they could be found again.
    const isOnlyEnd = changes.every(({ objectGuid }) => objectGuid === guid);
    if (!createdOnClient && !isOnlyEnd && !changes.some(isAmount)) return false;
    const sent = listSent(submission);
    const asked = ask(jobHistory, unitNo, sent);
    const booked = await unlessRefused(new Arrivals(this.api).findFinished(asked));
    return !!booked?.isFinal && hasAllAmounts(jobHistory, booked, sent);
  }

  /** When a used connection breaks, browsers and Android send the request again without telling anyone. */
  private async hasArrivedTwice(submission: Submission, now: Arrivals): Promise<boolean> {
    const { jobHistory, body, changes, unitNo } = submission;
    const sent = guidsOf(changes);
    const asked = ask(jobHistory, unitNo, sent);
    const booked = await (body.status === 'Final' ? now.findFinished(asked) : now.find(asked));
    return !!booked && isBookedTwice(jobHistory, booked, sent);
  }

  /** Answers with the registration when more of it is still to be told. */
  private async finish(submission: Submission): Promise<string[]> {
    const { jobHistory, changes, serverGuid, isPart } = submission;
    const { guid, createdOnClient } = jobHistory;
    const sent = createdOnClient ? undefined : guidsOf(changes);
    const repeated = listRepeated(submission);
    await this.table.inTurn(() =>
      this.table.batch([
        ...this.changeLog.sentStatements(changes.filter((change) => !repeated.includes(change))),
        ...this.changeLog.takenStatements(repeated),
        ...this.table.acceptLines(jobHistory, sent),
        ...(serverGuid ? this.table.acceptHistory(guid, serverGuid) : []),
      ]),
    );
    return isPart ? [serverGuid ?? guid] : [];
  }

  /** For the user, amounts that were taken have been sent: that nobody can ask about them concerns only the next run. */
  private async refuse(guid: string, reason: string, error: BaseError): Promise<void> {
    const changes = await this.changeLog.getPendingOf(guid);
    if (changes.some(({ taken }) => !taken)) await this.changeLog.markRefused(guid, reason);
    else if (!(error instanceof HttpError))
      await this.table.batch(this.changeLog.sentStatements(changes));
  }

  private createError(key: string): BaseError {
    return new BaseError(this.translate.instant(key), ErrorSeverity.Warning);
  }
}

/** That a server does not want to say what it has tells nothing of what it has taken. */
async function unlessRefused<T>(answer: Promise<T>): Promise<T | undefined> {
  try {
    return await answer;
  } catch (error) {
    if (isRefusedByServer(error)) return undefined;
    throw error;
  }
}
