import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import {
  allOf,
  getBooleanWhereClause,
  isOneOf,
  statement,
  where,
  type SqlStatement,
} from '@/tools/database/sql';
import { ChangeLogEntity, type ChangeType } from '../model/change-log.entity';
import { isPending } from './pending-statements';

/** The order in which changes were made: a ship that sails west sets its clock back. */
const AS_MADE = 'changeLog.rowid';

const concerns = (guid: string) =>
  `${guid} IN (objectGuid, primaryReferenceGuid, secondaryReferenceGuid)`;

const isPosition = (changeType: ChangeType) => changeType.endsWith('GPSCoordinate');

/** NULL stands for all types. */
const isOneOfTypes = (types: string) =>
  `changeType IN (SELECT value FROM json_each(ifnull(${types}, json_array(changeType))))`;
const toJson = (changeTypes?: readonly ChangeType[]) =>
  changeTypes ? JSON.stringify(changeTypes) : null;

/** What the user reads as waiting. */
const isUnsent = `${isPending} AND ${getBooleanWhereClause(false, 'taken')}`;

/** The outbox: a row stays pending until the server has taken the change that it names. */
@Injectable({ providedIn: 'root' })
export class ChangeLogDatabaseService extends BaseDatabaseEntity<ChangeLogEntity> {
  readonly dbTableName = 'changeLog';
  readonly newAble = ChangeLogEntity;

  getAllSynced(): Promise<ChangeLogEntity[]> {
    return this.getNewestFirst(`NOT (${isUnsent})`);
  }

  getAllUnSynced(): Promise<ChangeLogEntity[]> {
    return this.getNewestFirst(isUnsent);
  }

  countUnSynced(): Promise<number> {
    return this.selectFullyPopulatedData(where(isUnsent)).getCount();
  }

  getPendingOfTypes(changeTypes: readonly ChangeType[]): Promise<ChangeLogEntity[]> {
    return this.fetch(
      where(`${isPending} AND changeType IN (:...changeTypes)`, { changeTypes }),
      AS_MADE,
    );
  }

  getPendingOf(guid: string): Promise<ChangeLogEntity[]> {
    const ofRecord = `:guid IN (objectGuid, primaryReferenceGuid)`;
    return this.fetch(where(`${ofRecord} AND ${isPending}`, { guid }), AS_MADE);
  }

  markOnTheirWay(rows: readonly ChangeLogEntity[], moment: string): Promise<void> {
    const sql = 'UPDATE changeLog SET syncLock = ifnull(syncLock, ?) WHERE guid = ?';
    return this.batch([{ sql, rows: rows.map(({ guid }) => [moment, guid]) }]);
  }

  /** All that is on its way, or only what went first at that moment. */
  takeOffTheWay(objectGuid: string, moment: string | null = null): Promise<void> {
    return this.batch([
      statement(
        `UPDATE changeLog SET syncLock = NULL
          WHERE ${concerns('?')} AND ${isPending} AND syncLock = ifnull(?, syncLock)`,
        objectGuid,
        moment,
      ),
    ]);
  }

  /** The pending changes that a refusal of the record concerns, its own first. */
  getRefused(guid: string, changeTypes?: readonly ChangeType[]): Promise<ChangeLogEntity[]> {
    return this.fetch(
      where(`${concerns(':guid')} AND ${isUnsent} AND ${isOneOfTypes(':types')}`, {
        guid,
        types: toJson(changeTypes),
      }),
      'objectGuid <> :guid',
    );
  }

  /**
   * The row gets a new key: whoever has read the former one marks nothing that came later. What is known
   * of the former one, that it was on its way or refused, still holds; only a position owes nothing to the one before.
   */
  replacePendingStatements(row: ChangeLogEntity): SqlStatement[] {
    const { guid, objectGuid, changeType, primaryReferenceGuid } = row;
    const former =
      `FROM changeLog WHERE objectGuid = ? AND changeType = ? AND primaryReferenceGuid IS ? ` +
      `AND ${isPending} AND guid <> ?`;
    const key = [objectGuid, changeType, primaryReferenceGuid ?? null, guid];
    return [
      this.upsertStatement([row]),
      statement(
        `UPDATE changeLog SET (syncLock, hasSyncErrors, refusal) =
          (SELECT ${isPosition(changeType) ? 'NULL' : 'max(syncLock)'}, ifnull(max(hasSyncErrors), 0), max(refusal) ${former}) WHERE guid = ?`,
        ...key,
        guid,
      ),
      statement(`DELETE ${former}`, ...key),
    ];
  }

  deletePendingStatements(objectGuid: string, changeType?: ChangeType): SqlStatement[] {
    const ofObject = `DELETE FROM changeLog WHERE objectGuid = ? AND ${isPending}`;
    return [
      changeType === undefined
        ? statement(ofObject, objectGuid)
        : statement(`${ofObject} AND changeType = ?`, objectGuid, changeType),
    ];
  }

  /** A record with all that belongs to it. A new job is no part of its registration. */
  deletePendingOf(guid: string): SqlStatement {
    return statement(
      `DELETE FROM changeLog WHERE ? IN (objectGuid, primaryReferenceGuid) AND ${isPending}
        AND (objectGuid = ? OR changeType <> 'CreateJob')`,
      guid,
      guid,
    );
  }

  renameStatements(oldGuid: string, newGuid: string): SqlStatement[] {
    return ['objectGuid', 'primaryReferenceGuid'].map((column) =>
      statement(`UPDATE changeLog SET ${column} = ? WHERE ${column} = ?`, newGuid, oldGuid),
    );
  }

  markSentStatements(rows: readonly ChangeLogEntity[]): SqlStatement[] {
    if (rows.length === 0) return [];
    const sql =
      'UPDATE changeLog SET synced = 1, syncLock = NULL, hasSyncErrors = 0, refusal = NULL WHERE guid = ?';
    return [{ sql, rows: rows.map(({ guid }) => [guid]) }];
  }

  markTakenStatements(rows: readonly ChangeLogEntity[]): SqlStatement[] {
    if (rows.length === 0) return [];
    const sql = 'UPDATE changeLog SET taken = 1, hasSyncErrors = 0, refusal = NULL WHERE guid = ?';
    return [{ sql, rows: rows.map(({ guid }) => [guid]) }];
  }

  /** Those that still wait, and of which nobody knows why. Answers with the ones passed over before. */
  async passOver(rows: readonly ChangeLogEntity[], reason: string): Promise<ChangeLogEntity[]> {
    const isMeant = allOf(
      isOneOf(
        'guid',
        rows.map(({ guid }) => guid),
      ),
      where(
        `${isUnsent} AND (${getBooleanWhereClause(false, 'hasSyncErrors')} OR refusal = :reason)`,
        { reason },
      ),
    );
    const left = await this.fetch(isMeant);
    const again = left.filter(({ passedOver }) => passedOver);
    const sql = 'UPDATE changeLog SET passedOver = 1 WHERE guid = ?';
    const refuse = 'UPDATE changeLog SET hasSyncErrors = 1, refusal = ? WHERE guid = ?';
    await this.batch([
      { sql, rows: left.map(({ guid }) => [guid]) },
      { sql: refuse, rows: again.map(({ guid }) => [reason, guid]) },
    ]);
    return again;
  }

  /**
   * The server refused a record: the user sees which changes are concerned, and why. A picture that goes by
   * itself keeps its own reason.
   */
  refusalStatement(
    objectGuid: string,
    refusal: string | null,
    changeTypes?: readonly ChangeType[],
  ): SqlStatement {
    return statement(
      `UPDATE changeLog SET hasSyncErrors = 1, refusal = ? WHERE ${concerns('?')} AND ${isUnsent}
        AND (changeType <> 'Images' OR objectGuid = ? OR refusal IS NULL) AND ${isOneOfTypes('?')}`,
      refusal,
      objectGuid,
      objectGuid,
      toJson(changeTypes),
    );
  }

  /** Whatever the server has said of them before holds. */
  markWaiting(objectGuid: string, reason: string): Promise<void> {
    return this.batch([
      statement(
        `UPDATE changeLog SET hasSyncErrors = 1, refusal = ifnull(refusal, ?)
          WHERE ${concerns('?')} AND ${isUnsent}`,
        reason,
        objectGuid,
      ),
    ]);
  }

  settleStatement(objectGuid: string): SqlStatement {
    return statement(
      `UPDATE changeLog SET hasSyncErrors = 0, refusal = NULL WHERE objectGuid = ? AND ${isPending}`,
      objectGuid,
    );
  }

  becomeDeletionStatement(guid: string): SqlStatement {
    return statement('UPDATE changeLog SET objectDeleted = 1 WHERE guid = ?', guid);
  }

  private getNewestFirst(condition: string): Promise<ChangeLogEntity[]> {
    return this.selectFullyPopulatedData(where(condition))
      .orderBy('changeLog.created', 'DESC')
      .addOrderBy(AS_MADE, 'DESC')
      .getMany();
  }
}
