import { Injectable, inject } from '@angular/core';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { ChangeOwner, WorkEntry } from '@/shared/changeLog/model/change-owner';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { TokenService } from '@/shared/user/services/token.service';
import { UserService } from '@/shared/user/services/user.service';
import { getBooleanWhereClause, statement } from '@/tools/database/sql';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { JobHistoryDatabaseService } from './job-history-database.service';
import { LINE_KINDS, PICTURES } from './job-history-kinds';
import { JobHistoryPictureService } from './job-history-picture.service';
import { listWork } from './job-history-work';
import { JobHistoryService } from './job-history.service';

const isMadeHere = getBooleanWhereClause(true, 'createdOnClient');

/** Hours, an item, a remark or a picture: given up, it goes with its change, or it would travel all the same. */
@Injectable({ providedIn: 'root' })
export class JobHistoryDiscardService implements ChangeOwner {
  private readonly table = inject(JobHistoryDatabaseService);
  private readonly jobHistories = inject(JobHistoryService);
  private readonly pictures = inject(JobHistoryPictureService);
  private readonly units = inject(UnitService);
  private readonly users = inject(UserService);
  private readonly tokens = inject(TokenService);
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
      ...LINE_KINDS.flatMap(({ table, amounts }) => {
        const amount = amounts ? `${amounts[0]} = ifnull(${amounts[1]}, ${amounts[0]}), ` : '';
        return [
          statement(`DELETE FROM ${table} WHERE guid = ? AND ${isMadeHere}`, guid),
          statement(`UPDATE ${table} SET ${amount}deleted = 0 WHERE guid = ?`, guid),
        ];
      }),
      statement(`DELETE FROM ${PICTURES.table} WHERE guid = ?`, guid),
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

  /** Once its file is there, a picture goes along whenever its job or its registration does. */
  async hasGone({ objectGuid }: ChangeLogEntity): Promise<boolean> {
    return !!(await this.pictures.getByGuid(objectGuid))?.uploaded;
  }

  async canTakeBack({ objectGuid, primaryReferenceGuid }: ChangeLogEntity): Promise<boolean> {
    return (await this.findToTakeBack(primaryReferenceGuid ?? '', objectGuid)).length > 0;
  }

  /** No request takes back a picture that has gone. */
  async canTakeAllBack(historyGuid: string): Promise<boolean> {
    const pictures = await this.pictures.getPictures({ guid: historyGuid });
    const isGone = pictures.some(({ uploaded }) => uploaded);
    return !isGone && (await this.findToTakeBack(historyGuid)).length > 0;
  }

  async takeAllBack(historyGuid: string): Promise<boolean> {
    const isTakenBack = await this.takeBack(historyGuid);
    const pictures = isTakenBack ? await this.pictures.getPictures({ guid: historyGuid }) : [];
    for (const picture of pictures) await this.pictures.deletePicture(picture);
    return isTakenBack;
  }

  /**
   * Nobody knows whether the server has what was made here and is given up now: entered anew, it would count twice.
   * So it goes there once more, as deleted. False when nothing is left of it, or when a finished job takes nothing.
   */
  private async takeBack(historyGuid: string, lineGuid?: string): Promise<boolean> {
    const found = await this.findToTakeBack(historyGuid, lineGuid);
    for (const { kind, lines } of found) {
      await this.edits.deleteEntries(kind, lines);
      await this.table.batch(lines.map(({ guid }) => this.changeLog.settleStatement(guid)));
    }
    return found.length > 0;
  }

  private async findToTakeBack(historyGuid: string, lineGuid?: string) {
    const jobHistory = await this.jobHistories.getByGuid(historyGuid);
    if (!jobHistory || !this.jobHistories.canEdit(jobHistory)) return [];
    if (await this.isOutOfReach(jobHistory)) return [];
    return LINE_KINDS.map((kind) => ({
      kind,
      lines: (jobHistory[kind.list] ?? []).filter(
        ({ guid, createdOnClient, deleted }) =>
          createdOnClient && !deleted && (!lineGuid || guid === lineGuid),
      ),
    })).filter(({ lines }) => lines.length > 0);
  }

  /** The server does not let the user in any more, or not to that unit: it hears nothing more of him there. */
  private async isOutOfReach(jobHistory: JobHistoryEntity): Promise<boolean> {
    if (this.tokens.session.refusal) return true;
    const unit = await this.units.getUnitForEntity(jobHistory);
    const { unitGuidList } = (await this.users.getLoggedInUser()) ?? {};
    return !!unit && !!unitGuidList && !unit.UnitInUserUnitList(unitGuidList);
  }
}
