import { Injectable, inject } from '@angular/core';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { ChangeOwner, WorkEntry } from '@/shared/changeLog/model/change-owner';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { getBooleanWhereClause, statement, type SqlStatement } from '@/tools/database/sql';
import { JobHistoryDatabaseService } from './job-history-database.service';
import { listWork } from './job-history-work';
import { JobHistoryService } from './job-history.service';

const isMadeHere = getBooleanWhereClause(true, 'createdOnClient');

interface OwnLine {
  guid: string;
  createdOnClient?: boolean;
  deleted?: boolean | null;
}

/** Hours, an item, a remark or a picture: given up, it goes with its change, or it would travel all the same. */
@Injectable({ providedIn: 'root' })
export class JobHistoryDiscardService implements ChangeOwner {
  private readonly table = inject(JobHistoryDatabaseService);
  private readonly jobHistories = inject(JobHistoryService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly edits = inject(JobChangeLogService);

  async describe({ objectGuid, primaryReferenceGuid }: ChangeLogEntity): Promise<WorkEntry[]> {
    const jobHistory = await this.jobHistories.getByGuid(primaryReferenceGuid ?? '');
    return jobHistory ? listWork(jobHistory, new Set([objectGuid])) : [];
  }

  /** What the server has of it stands again, and what it may have is taken back there. */
  async discard({ objectGuid: guid, primaryReferenceGuid, syncLock }: ChangeLogEntity) {
    if (syncLock && (await this.takeBack(primaryReferenceGuid ?? '', guid))) return;
    await this.table.batch([
      ...['jobHistoryResource', 'jobHistoryItem', 'jobHistoryResponse'].map((table) =>
        statement(`DELETE FROM ${table} WHERE guid = ? AND ${isMadeHere}`, guid),
      ),
      statement('DELETE FROM jobHistoryPicture WHERE guid = ?', guid),
      ...this.restoreStatements(guid),
      ...this.changeLog.forgetStatements(guid),
    ]);
  }

  /** What the server still has to hear of a registration. */
  async describeHistory(guid: string): Promise<WorkEntry[]> {
    const jobHistory = await this.jobHistories.getByGuid(guid);
    if (!jobHistory) return [];
    if (jobHistory.createdOnClient) return listWork(jobHistory);
    const pending = await this.changeLog.getPendingOf(guid);
    return listWork(jobHistory, new Set(pending.map(({ objectGuid }) => objectGuid)));
  }

  /** Not any more, once what it may have is taken back there. */
  async isInOffice({ objectGuid, primaryReferenceGuid }: ChangeLogEntity) {
    const hasOwner = !!primaryReferenceGuid && (await this.table.getByGuid(primaryReferenceGuid));
    const lines = await (hasOwner
      ? this.findToTakeBack(primaryReferenceGuid, objectGuid)
      : this.findToTakeBack(objectGuid));
    return Object.values(lines).flat().length > 0 ? false : undefined;
  }

  /**
   * Nobody knows whether the server has what was made here and is given up now: entered anew, it would count twice.
   * So it goes there once more, as deleted. False when nothing is left of it, or when a finished job takes nothing.
   */
  async takeBack(historyGuid: string, lineGuid?: string): Promise<boolean> {
    const { hours, items, remarks } = await this.findToTakeBack(historyGuid, lineGuid);
    const lines = [...hours, ...items, ...remarks];
    for (const line of lines) line.deleted = true;
    for (const line of hours) await this.edits.insertChangeLogForJobHistoryResource(line);
    if (items.length > 0) await this.edits.insertChangeLogForJobHistoryItem(...items);
    for (const remark of remarks) await this.edits.createChangeLogForResponses(remark, true);
    await this.table.batch(lines.map(({ guid }) => this.changeLog.settleStatement(guid)));
    return lines.length > 0;
  }

  private async findToTakeBack(historyGuid: string, lineGuid?: string) {
    const jobHistory = await this.jobHistories.getByGuid(historyGuid);
    const isOpen = jobHistory?.status !== 'Final';
    const find = <Line extends OwnLine>(lines: Line[] | undefined) =>
      (lines ?? []).filter(
        ({ guid, createdOnClient, deleted }) =>
          isOpen && createdOnClient && !deleted && (!lineGuid || guid === lineGuid),
      );
    const { resources, items, responses } = jobHistory ?? {};
    return { hours: find(resources), items: find(items), remarks: find(responses) };
  }

  private restoreStatements(guid: string): SqlStatement[] {
    return [
      'jobHistoryResource SET manhour = ifnull(apiManhour, manhour), deleted = 0',
      'jobHistoryItem SET quantity = ifnull(apiQuantity, quantity), deleted = 0',
      'jobHistoryResponse SET deleted = 0',
    ].map((change) => statement(`UPDATE ${change} WHERE guid = ?`, guid));
  }
}
