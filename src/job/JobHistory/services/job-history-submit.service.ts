import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { isAnsweredWith } from '@/errors/http-error';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ErrorSeverity } from '@/shared/model/types';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { TokenService } from '@/shared/user/services/token.service';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryApiService } from './job-history-api.service';
import { hasDifferences, isBookedTwice, keepChanges } from './job-history-changes';
import { JobHistoryDatabaseService } from './job-history-database.service';
import { JobHistoryPictureService } from './job-history-picture.service';
import { JobHistoryService } from './job-history.service';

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
  private readonly tokens = inject(TokenService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly translate = inject(TranslateService);

  /** One after another: the first that fails keeps the rest for the next run. */
  async submitJobHistories(): Promise<void> {
    for (const guid of await this.table.getPendingGuids()) await this.submit(guid);
  }

  private async submit(guid: string, corrections = 0): Promise<void> {
    const job = await this.table.getJobGuid({ guid });
    // Nothing can take it any more.
    if (!job) return this.leaveToUser(guid);
    const changes = await this.changeLog.getByPrimaryReferenceGuid(guid);
    let jobHistory = (await this.jobHistories.getByGuid(guid))!;
    const unit = await this.getUnit(jobHistory);
    if (this.tokens.hasLostUnit(unit.unitNo)) return this.leaveToUser(guid);
    // A registration made on the device goes whole, as often as need be; one of the server's by its changes.
    if (!jobHistory.createdOnClient) {
      if (changes.some(({ syncLock }) => syncLock)) {
        const isFinal = jobHistory.status === 'Final';
        const isOpen = await this.learnWhatArrived(guid, unit);
        if (!isOpen)
          return isFinal ? this.table.jobHistoryAfterSubmit(guid) : this.leaveToUser(guid);
        jobHistory = (await this.jobHistories.getByGuid(guid))!;
      }
      keepChanges(jobHistory, new Set(changes.map(({ objectGuid }) => objectGuid)));
    }
    const jobHistoryPictures = jobHistory.jobHistoryPictures?.filter(({ uploaded }) => uploaded);
    Object.assign(jobHistory, { unit, jobHistoryPictures, jobGuid: job.guid });

    await this.table.markAsOnItsWay(guid);
    const answer = await this.api.postAppSubmit(jobHistory, unit.unitNo);
    if (corrections < MAX_CORRECTIONS && (await this.hasArrivedTwice(jobHistory, unit))) {
      return this.submit(guid, corrections + 1);
    }
    const moves = this.pictures.updateJobhistoryGuidOnPictures({ guid }, answer);
    await this.table.jobHistoryAfterSubmit(guid, moves);
  }

  /** Its changes stay, marked, until the user gives them up. */
  private leaveToUser(guid: string): Promise<void> {
    return this.changeLog.markRefused(guid);
  }

  /**
   * The last attempt ended without an answer, and may have arrived all the same. Differences that
   * were sent again would then count twice, so they are taken from what the server has now.
   *
   * False when the server does not say, since the job is finished: most likely by the last attempt.
   */
  private async learnWhatArrived(guid: string, { unitNo }: UnitEntity): Promise<boolean> {
    const booked = await this.api.getAmounts(guid, unitNo).catch((error: unknown) => {
      // What the server does not know, it does not take either, and says so.
      if (isAnsweredWith(error, 404)) return { resources: [], items: [] };
      if (isAnsweredWith(error, 403)) return this.api.getAmountsOfOpenJob(guid, unitNo);
      throw error;
    });
    if (booked) await this.table.acceptAmounts(booked);
    return booked !== undefined;
  }

  /**
   * When a used connection breaks, browsers and Android send the request again without telling anyone.
   * The changes are still marked as on their way, so that another attempt puts the amounts right.
   */
  private async hasArrivedTwice(sent: JobHistoryEntity, { unitNo }: UnitEntity): Promise<boolean> {
    if (sent.createdOnClient || !hasDifferences(sent)) return false;
    try {
      return isBookedTwice(sent, await this.api.getAmounts(sent.guid, unitNo));
    } catch (error) {
      // Who may not look at job histories cannot find out.
      if (isAnsweredWith(error, 403, 404)) return false;
      throw error;
    }
  }

  private async getUnit(jobHistory: JobHistoryEntity): Promise<UnitEntity> {
    const unit = await this.units.getUnitForEntity(jobHistory);
    if (unit) return unit;
    throw new BaseError(this.translate.instant('JobHistory.UnitMissing'), ErrorSeverity.Warning);
  }
}
