import { Injectable, inject } from '@angular/core';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { ChangeOwner, WorkEntry } from '@/shared/changeLog/model/change-owner';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { getBooleanWhereClause, statement, type SqlStatement } from '@/tools/database/sql';
import { JobHistoryDatabaseService } from './job-history-database.service';
import { listWork } from './job-history-work';
import { JobHistoryService } from './job-history.service';

const isMadeHere = getBooleanWhereClause(true, 'createdOnClient');

/** Hours, an item, a remark or a picture: given up, it goes with its change, or it would travel all the same. */
@Injectable({ providedIn: 'root' })
export class JobHistoryDiscardService implements ChangeOwner {
  private readonly table = inject(JobHistoryDatabaseService);
  private readonly jobHistories = inject(JobHistoryService);
  private readonly changeLog = inject(ChangeLogService);

  async describe({ objectGuid, primaryReferenceGuid }: ChangeLogEntity): Promise<WorkEntry[]> {
    const jobHistory = await this.jobHistories.getByGuid(primaryReferenceGuid ?? '');
    return jobHistory ? listWork(jobHistory, new Set([objectGuid])) : [];
  }

  /** What the server has of it stands again. */
  discard({ objectGuid: guid }: ChangeLogEntity): Promise<void> {
    return this.table.batch([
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

  private restoreStatements(guid: string): SqlStatement[] {
    return [
      'jobHistoryResource SET manhour = ifnull(apiManhour, manhour), deleted = 0',
      'jobHistoryItem SET quantity = ifnull(apiQuantity, quantity), deleted = 0',
      'jobHistoryResponse SET deleted = 0',
    ].map((change) => statement(`UPDATE ${change} WHERE guid = ?`, guid));
  }
}
