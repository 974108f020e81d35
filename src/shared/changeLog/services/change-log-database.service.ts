import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, statement, where } from '@/tools/database/sql';
import { ChangeLogEntity } from '../model/change-log.entity';

const isPending = getBooleanWhereClause(false, 'synced');

type Reference = 'objectGuid' | 'primaryReferenceGuid';

interface ChangeLogQuery {
  synced?: boolean;
  changeType?: string;
}

/** The outbox: a row stays pending until the server has taken the change that it names. */
@Injectable({ providedIn: 'root' })
export class ChangeLogDatabaseService extends BaseDatabaseEntity<ChangeLogEntity> {
  readonly dbTableName = 'changeLog';
  readonly newAble = ChangeLogEntity;

  getAllSynced(): Promise<ChangeLogEntity[]> {
    return this.getNewestFirst(true);
  }

  getAllUnSynced(): Promise<ChangeLogEntity[]> {
    return this.getNewestFirst(false);
  }

  countUnSynced(): Promise<number> {
    return this.selectFullyPopulatedData(where(isPending)).getCount();
  }

  getByReference(
    column: Reference,
    guid: string,
    { synced = false, changeType }: ChangeLogQuery = {},
  ): Promise<ChangeLogEntity[]> {
    const ofType = changeType === undefined ? '' : ' AND changeType = :changeType';
    const inState = getBooleanWhereClause(synced, 'synced');
    return this.fetch(where(`${column} = :guid AND ${inState}${ofType}`, { guid, changeType }));
  }

  /** Marks every row of the object, whatever its state and kind. */
  async setSynchedByObjectGuid(objectGuid: string, synced: boolean): Promise<void> {
    await this.batch([
      statement('UPDATE changeLog SET synced = ? WHERE objectGuid = ?', Number(synced), objectGuid),
    ]);
  }

  /** Called when the server refused a record: the user sees which changes are concerned. */
  async setHasErrorOnObjectGuid(objectGuid: string): Promise<void> {
    await this.batch([
      statement(
        `UPDATE changeLog SET hasSyncErrors = 1
          WHERE ? IN (objectGuid, primaryReferenceGuid, secondaryReferenceGuid) AND ${isPending}`,
        objectGuid,
      ),
    ]);
  }

  async markPendingAsSynced(column: Reference, guid: string, includeImages: boolean) {
    const ofType = includeImages ? '' : ` AND changeType <> 'Images'`;
    await this.batch([
      statement(
        `UPDATE changeLog SET synced = 1 WHERE ${column} = ? AND ${isPending}${ofType}`,
        guid,
      ),
    ]);
  }

  async deletePending(column: Reference, guid: string): Promise<void> {
    await this.batch([
      statement(`DELETE FROM changeLog WHERE ${column} = ? AND ${isPending}`, guid),
    ]);
  }

  private getNewestFirst(synced: boolean): Promise<ChangeLogEntity[]> {
    return this.selectFullyPopulatedData(where(getBooleanWhereClause(synced, 'synced')))
      .orderBy('changeLog.created', 'DESC')
      .getMany();
  }
}
