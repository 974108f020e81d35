import { ErrorHandler, Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, from, map, timeout } from 'rxjs';
import { BaseError } from '@/errors/base-error';
import { HttpError, isRefusedByServer, isTurnedDown } from '@/errors/http-error';
import { LicenseApiService } from '@/shared/license/services/license-api.service';
import { ErrorSeverity } from '@/shared/model/types';
import { TokenService } from '@/shared/user/services/token.service';
import { groupBy } from '@/tools/values';
import type { ChangeLogEntity, ChangeType } from '../model/change-log.entity';
import { ChangeLogService } from './change-log.service';
import { FailedRuns } from './failed-runs';

/** For a small answer: a link on which it takes longer carries nothing else either. */
const PATIENCE = 10_000;

export type Refuse<R> = (record: R, reason: string, error: BaseError) => Promise<void>;

/** Sends what the user did, record by record. */
@Injectable({ providedIn: 'root' })
export class SubmitService {
  private readonly changeLog = inject(ChangeLogService);
  private readonly tokens = inject(TokenService);
  private readonly translate = inject(TranslateService);
  private readonly errorHandler = inject(ErrorHandler);
  private readonly failedRuns = inject(FailedRuns);
  private readonly server = inject(LicenseApiService);

  /**
   * Sends the records one after another. One that the server refuses, or that cannot be sent at all, is
   * marked and reported at the run's end, and the others still go. Without a connection the rest waits for
   * the next run. A record at which two runs broke off, though there was a connection, counts as refused.
   *
   * `send` sends one record and stores what follows from the answer. It throws a `BaseError` that tells the
   * user why, where a record cannot be sent. `refuse` reports it where the change log knows nothing of it.
   */
  async submitEach<R extends { guid: string }>(
    records: readonly R[],
    send: (record: R) => Promise<unknown>,
    refuse: Refuse<R> = ({ guid }, reason) => this.changeLog.markRefused(guid, reason),
  ): Promise<void> {
    for (const record of records) {
      this.changeLog.beginAttempt();
      try {
        await send(record);
        await this.failedRuns.forget(record.guid);
      } catch (failure) {
        const error = isFaultOfRecord(failure) ? this.reportFault(failure) : failure;
        if (concernsOnlyThisRecord(error)) {
          if (isTurnedDown(error)) await this.changeLog.takeAttemptBack(record.guid);
          await refuse(record, error.message, error);
        } else if (error instanceof HttpError && (await this.breaksAgain(record))) {
          const reason = this.translate.instant('Synchronization.BreaksAgain') as string;
          await refuse(record, reason, error);
        } else {
          throw error;
        }
      }
    }
  }

  /**
   * Like `submitEach`, for what was done to one thing: behind a record that is refused the later ones wait.
   * False when some are left.
   */
  async submitInOrder<R extends { guid: string }>(
    records: readonly R[],
    send: (record: R) => Promise<unknown>,
    refuse?: Refuse<R>,
  ): Promise<boolean> {
    let taken = 0;
    const sendInTurn = async (record: R) => {
      if (record !== records[taken]) return this.changeLog.markWaiting(record.guid);
      await send(record);
      taken++;
    };
    await this.submitEach(records, sendInTurn, refuse);
    return taken === records.length;
  }

  /**
   * Like `submitEach`, for records that wait because of changes of some types. `send` marks the record's
   * changes as sent. They are read before the records: what the user changes meanwhile stays pending.
   * Records with the same `thing` go in order.
   */
  async submitChanged<R extends { guid: string }>(
    changeTypes: readonly ChangeType[],
    getRecords: () => Promise<readonly R[]>,
    send: (record: R, changes: ChangeLogEntity[]) => Promise<unknown>,
    thing: keyof R = 'guid',
  ): Promise<void> {
    const changes = groupBy(await this.changeLog.getPending(changeTypes), 'objectGuid');
    for (const records of groupBy(await getRecords(), thing).values()) {
      await this.submitInOrder(records, async (record) => {
        const sent = changes.get(record.guid) ?? [];
        await this.changeLog.markOnTheirWay(sent);
        return send(record, sent);
      });
    }
  }

  /**
   * A record got no answer. Whether it has happened before, both times while the server answered others: a firewall
   * may break off whatever holds a certain word, a gateway what takes long, and does so in every run.
   */
  private async breaksAgain({ guid }: { guid: string }): Promise<boolean> {
    return (await this.isServerThere()) && (await this.failedRuns.count('answer', guid)) > 1;
  }

  private isServerThere(): Promise<boolean> {
    const answer = from(this.server.getLicense()).pipe(
      timeout(PATIENCE),
      map(() => true),
    );
    return firstValueFrom(answer).catch(() => false);
  }

  private reportFault(fault: Error): BaseError {
    this.errorHandler.handleError(fault);
    return new BaseError(
      this.translate.instant('Synchronization.CannotBeSent'),
      ErrorSeverity.Error,
    );
  }

  /** The number of the unit whose token carries a record; fails where the record cannot be sent. */
  requireUnit(unit: { unitNo?: string | null } | null | undefined): string {
    const unitNo = unit?.unitNo;
    if (unitNo && !this.tokens.hasLostUnit(unitNo)) return unitNo;
    // Every run fetches the user's units: one that is not here is none of his, unless its log-in has failed.
    const failure = unitNo && this.tokens.getFailure(unitNo);
    const reason = failure || (this.translate.instant('JobHistory.UnitLost') as string);
    throw new BaseError(reason, ErrorSeverity.Warning);
  }
}

/** The program stumbles over something in the record: it would do so in every run. */
function isFaultOfRecord(failure: unknown): failure is Error {
  return [TypeError, RangeError, SyntaxError].some((type) => failure instanceof type);
}

function concernsOnlyThisRecord(error: unknown): error is BaseError {
  return error instanceof HttpError ? isRefusedByServer(error) : error instanceof BaseError;
}
