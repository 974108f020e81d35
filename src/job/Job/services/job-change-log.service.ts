import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { JobHistoryItemEntity } from '@/job/JobHistory/model/job-history-item.entity';
import { JobHistoryPictureEntity } from '@/job/JobHistory/model/job-history-picture.entity';
import { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import {
  getPendingManhours,
  getPendingQuantity,
} from '@/job/JobHistory/services/job-history-changes';
import { JobHistoryDatabaseService } from '@/job/JobHistory/services/job-history-database.service';
import { toQuantity } from '@/job/JobHistory/services/job-history-totals';
import { ComponentDatabaseService } from '@/job/component/services/component-database.service';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ErrorSeverity } from '@/shared/model/types';
import type { RecordType } from '@/shared/services/base-database-entity.service';
import type { SqlStatement } from '@/tools/database/sql';
import { InOrder } from '@/tools/in-order';
import { noName } from '@/tools/record-texts';
import type { JobEntity } from '../model/job.entity';
import { JobDatabaseService } from './job-database.service';

/** One line of a registration. */
interface Entry {
  guid: string;
  jobHistoryGuid?: string | null;
  /** The server has not seen it yet. */
  createdOnClient?: boolean;
  deleted?: boolean | null;
}

type Position = 'JobGPSCoordinate' | 'ComponentGPSCoordinate';

/** With any of these the server first hears of a registration made on the device. */
const FIRST_CHANGES = ['Activated', 'CreateJobFinalized'];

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
  private readonly edits = new InOrder();

  /** Stores the hours with their change. */
  insertChangeLogForJobHistoryResource(registration: JobHistoryResourceEntity): Promise<void> {
    return this.store(JobHistoryResourceEntity, [registration], async (hours) =>
      (await this.goesWhole(hours))
        ? []
        : this.describeEdit(hours, 'ManHour', getPendingManhours(hours)),
    );
  }

  /**
   * Stores the lines of an item with their changes, all or none: they may share one amount of the server.
   * A quantity set back to what the server has leaves no change.
   */
  insertChangeLogForJobHistoryItem(...itemLines: JobHistoryItemEntity[]): Promise<void> {
    return this.store(JobHistoryItemEntity, itemLines.map(withNumbers), async (line) =>
      (await this.goesWhole(line))
        ? []
        : this.describeEdit(line, 'SparePart', getPendingQuantity(line)),
    );
  }

  /** Stores the remark with its change. */
  createChangeLogForResponses(response: JobHistoryResponseEntity, deleted = false): Promise<void> {
    response.deleted = deleted;
    return this.store(JobHistoryResponseEntity, [response], (remark) =>
      this.describeEdit(remark, 'Remarks'),
    );
  }

  /** Stores the picture with its change. */
  createChangeLogForPictures(picture: JobHistoryPictureEntity): Promise<void> {
    return this.store(JobHistoryPictureEntity, [picture], async (stored) =>
      this.describePicture(stored, await this.getDisplayNameByJobHistoryGuid(stored.parentGuid)),
    );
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

  private store<T extends Entry>(
    type: RecordType<T>,
    entries: readonly T[],
    describeChange: (entry: T) => Promise<SqlStatement[]>,
  ): Promise<void> {
    // The user may go on editing while this edit waits for its turn.
    const asTheyAreNow = entries.map((entry) => ({ ...entry }));
    return this.edits.run(async () => {
      const guids = asTheyAreNow.map(({ guid }) => guid);
      const known = await this.jobHistories.getServerColumns(type, guids);
      for (const entry of asTheyAreNow) Object.assign(entry, known.get(entry.guid));
      await this.requireHistory(asTheyAreNow[0]);
      const changes = await Promise.all(asTheyAreNow.map(describeChange));
      return this.jobHistories.batch([
        this.jobHistories.upsertStatement(asTheyAreNow, type),
        ...changes.flat(),
      ]);
    });
  }

  /** A run may have taken it away beneath an open dialog: what is entered there would never be sent. */
  private async requireHistory({ jobHistoryGuid }: Entry): Promise<void> {
    if (await this.jobHistories.getByGuid(jobHistoryGuid ?? '')) return;
    throw new BaseError(this.translate.instant('Job.NotOnDevice'), ErrorSeverity.Warning);
  }

  /** Later edits take the place of the change that still waits, or take it back. */
  private async describeEdit(
    { guid, jobHistoryGuid, createdOnClient, deleted }: Entry,
    changeType: string,
    changeValue?: number,
  ): Promise<SqlStatement[]> {
    const isTakenBack = deleted ? createdOnClient : changeType === 'SparePart' && changeValue === 0;
    const pending = await this.changeLog.getPendingOf(jobHistoryGuid ?? '');
    const isOnItsWay = pending.some(
      ({ objectGuid, changeType: type, syncLock }) =>
        syncLock && (objectGuid === guid || FIRST_CHANGES.includes(type)),
    );
    // What is on its way may have arrived, though no answer came: the server must hear more.
    if (isTakenBack && !isOnItsWay) return this.changeLog.forgetStatements(guid);
    return this.changeLog.changeStatements({
      objectGuid: guid,
      changeType,
      changeValue,
      displayName: await this.getDisplayNameByJobHistoryGuid(jobHistoryGuid),
      primaryReferenceGuid: jobHistoryGuid,
      objectDeleted: deleted ?? false,
    });
  }

  private describePicture(
    { guid, parentGuid }: JobHistoryPictureEntity,
    displayName: string | undefined,
  ): SqlStatement[] {
    return this.changeLog.changeStatements({
      objectGuid: guid,
      changeType: 'Images',
      displayName,
      primaryReferenceGuid: parentGuid,
    });
  }

  private async getDisplayNameByJobHistoryGuid(
    jobHistoryGuid: string | null | undefined,
  ): Promise<string | undefined> {
    const job = jobHistoryGuid && (await this.jobs.getByJobHistoryGuid(jobHistoryGuid));
    return job ? noName(job.jobNo, job.name) : undefined;
  }

  /**
   * A registration made here goes whole, for the first time with the change that made it. Once that is on
   * its way, an edit needs a change of its own.
   */
  private async goesWhole({ jobHistoryGuid }: Entry): Promise<boolean> {
    const jobHistory = await this.jobHistories.getByGuid(jobHistoryGuid ?? '');
    if (!jobHistory?.createdOnClient) return false;
    const pending = await this.changeLog.getPendingOf(jobHistory.guid);
    return pending.some(
      ({ changeType, syncLock }) => FIRST_CHANGES.includes(changeType) && !syncLock,
    );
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
