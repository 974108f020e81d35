import { Injectable, inject } from '@angular/core';
import { JobHistoryItemEntity } from '@/job/JobHistory/model/job-history-item.entity';
import type { JobHistoryPictureEntity } from '@/job/JobHistory/model/job-history-picture.entity';
import { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import {
  getPendingManhours,
  getPendingQuantity,
} from '@/job/JobHistory/services/job-history-changes';
import { JobHistoryDatabaseService } from '@/job/JobHistory/services/job-history-database.service';
import { toQuantity } from '@/job/JobHistory/services/job-history-totals';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import type { RecordType } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, statement, type SqlStatement } from '@/tools/database/sql';
import { getNewDateToday } from '@/tools/date-helpers';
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

type JobHistoryChange = 'Activated' | 'Finalized' | 'CreateJobFinalized';

/** With either of these the server first hears of a registration made on the device. */
const FIRST_CHANGES = ['Activated', 'CreateJobFinalized'];

/**
 * Where an edit of a job or of a registration becomes a change that the next run sends.
 *
 * Hours, items and remarks are stored here together with their change, so that neither is ever there
 * without the other. Edits that overlap are stored in the order in which they were made.
 */
@Injectable({ providedIn: 'root' })
export class JobChangeLogService {
  private readonly jobs = inject(JobDatabaseService);
  private readonly jobHistories = inject(JobHistoryDatabaseService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly edits = new InOrder();

  insertChangeLogForCreateJob(
    jobGuid: string,
    displayName: string | null | undefined,
    jobHistoryGuid?: string | null,
  ): Promise<void> {
    return this.insert(jobGuid, displayName, 'CreateJob', jobHistoryGuid);
  }

  async insertChangeLogForJobHistory(
    jobHistoryGuid: string,
    changeType: JobHistoryChange,
    jobGuid: string,
  ): Promise<void> {
    const name = await this.getDisplayNameByJobHistoryGuid(jobHistoryGuid);
    await this.insert(jobHistoryGuid, name, changeType, jobGuid);
  }

  /** Stores the hours with their change. */
  insertChangeLogForJobHistoryResource(registration: JobHistoryResourceEntity): Promise<void> {
    return this.store(JobHistoryResourceEntity, registration, async (hours) =>
      (await this.goesWhole(hours))
        ? []
        : this.describeEdit(hours, 'ManHour', getPendingManhours(hours)),
    );
  }

  /** Stores the item line with its change; a quantity set back to what the server has leaves none. */
  insertChangeLogForJobHistoryItem(itemLine: JobHistoryItemEntity): Promise<void> {
    const { quantity, quantityFromStock } = itemLine;
    // What the user has typed may be no number.
    const amounts = {
      quantity: toQuantity(quantity),
      quantityFromStock: itemLine.hasWarehouse()
        ? toQuantity(quantityFromStock)
        : quantityFromStock,
    };
    const asNumbers = Object.assign(new JobHistoryItemEntity(), itemLine, amounts);
    return this.store(JobHistoryItemEntity, asNumbers, async (line) =>
      (await this.goesWhole(line))
        ? []
        : this.describeEdit(line, 'SparePart', getPendingQuantity(line)),
    );
  }

  /** Stores the remark with its change. */
  createChangeLogForResponses(response: JobHistoryResponseEntity, deleted = false): Promise<void> {
    response.deleted = deleted;
    return this.store(JobHistoryResponseEntity, response, (remark) =>
      this.describeEdit(remark, 'Remarks'),
    );
  }

  /** The caller stores the picture. */
  async createChangeLogForPictures({ guid, parentGuid }: JobHistoryPictureEntity): Promise<void> {
    const name = await this.getDisplayNameByJobHistoryGuid(parentGuid);
    await this.insert(guid, name, 'Images', parentGuid);
  }

  insertChangeLogForChangeJobGPSCoordinates(job: JobEntity): Promise<void> {
    return this.insertCoordinateChange(job, 'JobGPSCoordinate');
  }

  insertChangeLogForChangeJobComponentGPSCoordinates(job: JobEntity): Promise<void> {
    return this.insertCoordinateChange(job, 'ComponentGPSCoordinate');
  }

  /** One pending change is enough: the newest position is sent. */
  private async insertCoordinateChange(job: JobEntity, changeType: string): Promise<void> {
    const pending = await this.changeLog.getByPrimaryReferenceGuid(job.guid, false, changeType);
    if (pending.length > 0) return;
    await this.insert(job.componentGuid ?? '', noName(job.jobNo, job.name), changeType, job.guid);
  }

  private insert(
    objectGuid: string,
    displayName: string | null | undefined,
    changeType: string,
    referenceGuid: string | null | undefined,
  ): Promise<void> {
    return this.changeLog.insertChangeLog(
      this.changeLog.createChangeLog(
        objectGuid,
        displayName ?? undefined,
        changeType,
        referenceGuid,
      ),
    );
  }

  private store<T extends Entry>(
    type: RecordType<T>,
    entry: T,
    describeChange: (entry: T) => Promise<SqlStatement[]>,
  ): Promise<void> {
    // The user may go on editing while this edit waits for its turn.
    const asItIsNow = { ...entry };
    return this.edits.run(async () =>
      this.jobHistories.batch([
        this.jobHistories.upsertStatement([asItIsNow], type),
        ...(await describeChange(asItIsNow)),
      ]),
    );
  }

  /** Later edits go into the change that still waits, or take it back. */
  private async describeEdit(
    entry: Entry,
    changeType: string,
    changeValue?: number,
  ): Promise<SqlStatement[]> {
    const isTakenBack =
      (entry.createdOnClient && entry.deleted) || (changeType === 'SparePart' && changeValue === 0);
    const pending = await this.changeLog.getByObjectGuid(entry.guid);
    // A change that was on its way may have arrived, though no answer came: the server must hear more.
    if (isTakenBack && !pending?.syncLock) return [forgetChange(entry)];
    const change = pending ?? (await this.createChange(entry, changeType));
    if (changeValue !== undefined) {
      Object.assign(change, { changeValue, created: getNewDateToday().toISOString() });
    }
    change.objectDeleted = entry.deleted ?? false;
    return this.changeLog.databaseServiceExposed().upsertStatements([change]);
  }

  private async createChange({ guid, jobHistoryGuid }: Entry, changeType: string) {
    const name = await this.getDisplayNameByJobHistoryGuid(jobHistoryGuid);
    return this.changeLog.createChangeLog(guid, name, changeType, jobHistoryGuid);
  }

  private async getDisplayNameByJobHistoryGuid(
    jobHistoryGuid: string | null | undefined,
  ): Promise<string | undefined> {
    const job = jobHistoryGuid && (await this.jobs.getByJobHistoryGuid(jobHistoryGuid));
    return job ? noName(job.jobNo, job.name) : undefined;
  }

  /** A registration made here goes whole, for the first time with the change that made it. */
  private async goesWhole({ jobHistoryGuid }: Entry): Promise<boolean> {
    const jobHistory = await this.jobHistories.getByGuid(jobHistoryGuid ?? '');
    if (!jobHistory) return true;
    if (!jobHistory.createdOnClient) return false;
    const pending = await this.changeLog
      .databaseServiceExposed()
      .getByReference('objectGuid', jobHistory.guid);
    return pending.some(({ changeType }) => FIRST_CHANGES.includes(changeType));
  }
}

function forgetChange({ guid }: Entry): SqlStatement {
  const isPending = getBooleanWhereClause(false, 'synced');
  return statement(`DELETE FROM changeLog WHERE objectGuid = ? AND ${isPending}`, guid);
}
