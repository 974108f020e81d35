import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { JobHistoryItemEntity } from '@/job/JobHistory/model/job-history-item.entity';
import type { JobHistoryPictureEntity } from '@/job/JobHistory/model/job-history-picture.entity';
import type { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import type { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import type { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { JobHistoryDatabaseService } from '@/job/JobHistory/services/job-history-database.service';
import {
  HOURS,
  PICTURES,
  REMARKS,
  USED_ITEMS,
  type Entry,
  type Kind,
} from '@/job/JobHistory/services/job-history-kinds';
import { toQuantity } from '@/job/JobHistory/services/job-history-totals';
import { ComponentDatabaseService } from '@/job/component/services/component-database.service';
import type { ChangeLogEntity, ChangeType } from '@/shared/changeLog/model/change-log.entity';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ErrorSeverity } from '@/shared/model/types';
import { statement, type SqlStatement } from '@/tools/database/sql';
import { noName } from '@/tools/record-texts';
import type { JobEntity } from '../model/job.entity';
import { JobDatabaseService } from './job-database.service';

/** What an edit of a registration must know of it. */
interface Registration {
  jobHistory: JobHistoryEntity;
  pending: ChangeLogEntity[];
  displayName?: string;
}

type Position = 'JobGPSCoordinate' | 'ComponentGPSCoordinate';

/** With any of these the server first hears of a registration made on the device. */
const FIRST_CHANGES: ChangeType[] = ['Activated', 'CreateJobFinalized'];

/**
 * Where an edit of a job or of a registration becomes a change that the next run sends.
 *
 * What the user did is stored here together with its change, so that neither is ever there without the
 * other. Edits that overlap are stored in the order in which they were made.
 */
@Injectable({ providedIn: 'root' })
export class JobChangeLogService {
  private readonly jobs = inject(JobDatabaseService);
  private readonly jobHistories = inject(JobHistoryDatabaseService);
  private readonly components = inject(ComponentDatabaseService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly translate = inject(TranslateService);

  /** Stores the hours with their change. */
  insertChangeLogForJobHistoryResource(registration: JobHistoryResourceEntity): Promise<void> {
    return this.store(HOURS, [registration]);
  }

  /**
   * Stores the lines of an item with their changes, all or none: they may share one amount of the server.
   * A quantity set back to what the server has leaves no change.
   */
  insertChangeLogForJobHistoryItem(...itemLines: JobHistoryItemEntity[]): Promise<void> {
    return this.store(USED_ITEMS, itemLines.map(withNumbers));
  }

  /** Stores the remark with its change. */
  createChangeLogForResponses(response: JobHistoryResponseEntity, deleted = false): Promise<void> {
    response.deleted = deleted;
    return this.store(REMARKS, [response]);
  }

  /** Stores the picture with its change. */
  createChangeLogForPictures(picture: JobHistoryPictureEntity): Promise<void> {
    return this.store(PICTURES, [picture]);
  }

  /** Stores that they count no more, for the server to hear. */
  deleteEntries<Booked extends Entry>(kind: Kind<Booked>, entries: readonly Booked[]) {
    const deleted = entries.map((entry) => ({ ...entry, deleted: true }));
    return this.store(kind, deleted);
  }

  /** Stores the job's own position with its change. */
  insertChangeLogForChangeJobGPSCoordinates(job: JobEntity): Promise<void> {
    return this.storePosition(job, 'JobGPSCoordinate');
  }

  /**
   * Stores the position of the job's component with its change. A new job, which brings the position of its
   * component along, must not move it back.
   */
  insertChangeLogForChangeJobComponentGPSCoordinates(job: JobEntity): Promise<void> {
    return this.storePosition(
      job,
      'ComponentGPSCoordinate',
      this.components.positionStatement(
        job.componentGuid,
        job.componentGPSLatitude,
        job.componentGPSLongitude,
      ),
    );
  }

  private storePosition(
    job: JobEntity,
    changeType: Position,
    ...also: SqlStatement[]
  ): Promise<void> {
    return this.jobs.batch([
      ...also,
      this.jobs.positionStatement(job),
      ...this.changeLog.changeStatements({
        objectGuid: job.componentGuid ?? '',
        changeType,
        displayName: noName(job.jobNo, job.name),
        primaryReferenceGuid: job.guid,
      }),
    ]);
  }

  private store<Booked extends Entry>(
    kind: Kind<Booked>,
    entries: readonly Booked[],
  ): Promise<void> {
    // The user may go on editing while this edit waits for its turn.
    const asTheyAreNow = entries.map((entry) => ({ ...entry }));
    return this.jobHistories.inTurn(async () => {
      const guids = asTheyAreNow.map(({ guid }) => guid);
      const known = await this.jobHistories.getServerColumns(kind.type, guids);
      for (const entry of asTheyAreNow) Object.assign(entry, known.get(entry.guid));
      // A new line of an item goes where its stored lines are by now.
      const { jobHistoryGuid } =
        asTheyAreNow.find(({ guid }) => known.has(guid)) ?? asTheyAreNow[0];
      for (const entry of asTheyAreNow) entry.jobHistoryGuid = jobHistoryGuid;
      const registration = await this.readRegistration(jobHistoryGuid);
      return this.jobHistories.batch(
        asTheyAreNow.flatMap((entry) => this.describeEdit(kind, entry, registration)),
      );
    });
  }

  /** A run may have taken it away beneath an open dialog: what is entered there would never be sent. */
  private async readRegistration(guid: string | null | undefined): Promise<Registration> {
    const jobHistory = await this.jobHistories.getByGuid(guid ?? '');
    if (!jobHistory) {
      throw new BaseError(this.translate.instant('Job.NotOnDevice'), ErrorSeverity.Warning);
    }
    const job = await this.jobs.getByJobHistoryGuid(jobHistory.guid);
    const pending = await this.changeLog.getPendingOf(jobHistory.guid);
    return { jobHistory, pending, displayName: job && noName(job.jobNo, job.name) };
  }

  /** The entry, and what the server must hear of it. Later edits take the place of the change that still waits. */
  private describeEdit<Booked extends Entry>(
    kind: Kind<Booked>,
    entry: Booked,
    { jobHistory, pending, displayName }: Registration,
  ): SqlStatement[] {
    const { guid, createdOnClient, deleted } = entry;
    const changeValue = kind.getPending?.(entry);
    const first = pending.filter(({ changeType }) => FIRST_CHANGES.includes(changeType));
    const own = pending.filter(({ objectGuid }) => objectGuid === guid);
    const isOnItsWay = [...first, ...own].some(({ syncLock }) => syncLock);
    const isTakenBack = deleted
      ? createdOnClient
      : kind.changeType === 'SparePart' && changeValue === 0;
    const stored = this.jobHistories.upsertStatement([entry], kind.type);
    // What is on its way may have arrived, though no answer came: the server must hear more.
    if (isTakenBack && !isOnItsWay) {
      // Of what the server has never heard, nothing is left.
      const row = createdOnClient
        ? statement(`DELETE FROM ${kind.table} WHERE guid = ?`, guid)
        : stored;
      return [row, ...this.changeLog.forgetStatements(guid)];
    }
    // Hours and items of a registration made here go whole with its first change, until that is on its way.
    const goesWhole = jobHistory.createdOnClient && first.some(({ syncLock }) => !syncLock);
    if (goesWhole && changeValue !== undefined) return [stored];
    return [
      stored,
      ...this.changeLog.changeStatements({
        objectGuid: guid,
        changeType: kind.changeType,
        changeValue,
        displayName,
        primaryReferenceGuid: jobHistory.guid,
        objectDeleted: deleted ?? false,
      }),
    ];
  }
}

/** What the user has typed may be no number. */
function withNumbers(line: JobHistoryItemEntity): JobHistoryItemEntity {
  const { quantity, quantityFromStock } = line;
  return Object.assign(new JobHistoryItemEntity(), line, {
    quantity: toQuantity(quantity),
    quantityFromStock: line.hasWarehouse() ? toQuantity(quantityFromStock) : quantityFromStock,
  });
}
