import { Injectable } from '@angular/core';
import type { JobEntity } from '@/job/Job/model/job.entity';
import type { JobGroupEntity } from '@/job/jobGroup/model/job-group.entity';
import { isPending, selectPending } from '@/shared/changeLog/services/pending-statements';
import {
  BaseDatabaseEntity,
  type RecordType,
} from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, statement, type SqlStatement } from '@/tools/database/sql';
import { JobHistoryItemEntity } from '../model/job-history-item.entity';
import { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import { JobHistoryResponseEntity } from '../model/job-history-response.entity';
import { JobHistoryEntity } from '../model/job-history.entity';
import { LINE_KINDS, moveEntries, readAmount, type LineLists } from './job-history-kinds';
import { acceptBooked, type BookedLines } from './job-history-lines';

/** A picture travels with its registration once the server has its file; until then it waits alone. */
const isReady =
  `NOT (changeType = 'Images' AND objectGuid IN ` +
  `(SELECT guid FROM jobHistoryPicture WHERE ${getBooleanWhereClause(false, 'uploaded')}))`;

/** What a line knows of the server; all else on it is the user's. */
const SERVER_COLUMNS = [
  'jobHistoryGuid',
  'createdOnClient',
  ...LINE_KINDS.flatMap(({ amounts }) => amounts?.[1] ?? []),
];

@Injectable({ providedIn: 'root' })
export class JobHistoryDatabaseService extends BaseDatabaseEntity<JobHistoryEntity> {
  readonly dbTableName = 'jobHistory';
  readonly newAble = JobHistoryEntity;

  /** Removes deleted job histories and, with them, the pictures that belong to none and wait for nothing. */
  deleteObsolete(): Promise<void> {
    return this.batch([
      { sql: `DELETE FROM jobHistory WHERE ${getBooleanWhereClause(true, 'deleted')}` },
      {
        sql:
          `DELETE FROM jobHistoryPicture ` +
          `WHERE ifnull(parentGuid, '') NOT IN (SELECT guid FROM jobHistory) ` +
          `AND guid NOT IN (${selectPending('objectGuid')})`,
      },
    ]);
  }

  /** Newest first. */
  getResources({ guid }: JobHistoryEntity): Promise<JobHistoryResourceEntity[]> {
    return BaseDatabaseEntity.connection.getRepository(JobHistoryResourceEntity).find({
      where: { jobHistoryGuid: guid },
      order: { resourceDoneDate: 'DESC' },
    });
  }

  /** Newest first. */
  getResponses({ guid }: JobHistoryEntity): Promise<JobHistoryResponseEntity[]> {
    return BaseDatabaseEntity.connection.getRepository(JobHistoryResponseEntity).find({
      where: { jobHistoryGuid: guid },
      order: { createDate: 'DESC' },
    });
  }

  /** Each line with its item and warehouse. */
  getItems({ guid }: JobHistoryEntity): Promise<JobHistoryItemEntity[]> {
    return BaseDatabaseEntity.connection
      .getRepository(JobHistoryItemEntity)
      .createQueryBuilder('line')
      .leftJoinAndSelect('line.item', 'item')
      .leftJoinAndSelect('line.warehouse', 'warehouse')
      .where('line.jobHistoryGuid = :guid', { guid })
      .orderBy('item.itemNo')
      .addOrderBy('warehouse.warehouseNo')
      .addOrderBy('line.locationNo')
      .getMany();
  }

  /** The job of the registration, with nothing but its guid and whether the server knows it. */
  async getJobGuid({
    guid,
  }: Pick<JobHistoryEntity, 'guid'>): Promise<
    Pick<JobEntity, 'guid' | 'createStatus'> | undefined
  > {
    const jobs = await this.executeRawQuery<Pick<JobEntity, 'guid' | 'createStatus'>>(
      'SELECT guid, createStatus FROM job WHERE jobHistoryGuid = ? LIMIT 1',
      [guid],
    );
    return jobs[0];
  }

  /** The job's groups as they are on the device now, not their copies on the job. */
  getJobGroupFromJob({ guid }: JobEntity): Promise<JobGroupEntity[]> {
    return BaseDatabaseEntity.connection
      .getRepository<JobGroupEntity>('jobGroup')
      .createQueryBuilder('jobGroup')
      .where('jobGroup.guid IN (SELECT jobGroupGuid FROM jobJobGroup WHERE jobGuid = :guid)', {
        guid,
      })
      .orderBy('jobGroup.jobGroupNo')
      .getMany();
  }

  /**
   * The registrations that the server must hear of, in the order in which they were first changed. Their dates do not
   * tell it: a ship that sails west sets its clock back.
   */
  async getPendingGuids(): Promise<string[]> {
    const rows = await this.executeRawQuery<{ guid: string }>(
      `SELECT jobHistory.guid FROM changeLog
        JOIN jobHistory ON jobHistory.guid IN (objectGuid, primaryReferenceGuid)
        WHERE ${isPending} AND ${isReady}
        GROUP BY jobHistory.guid ORDER BY min(changeLog.rowid)`,
    );
    return rows.map(({ guid }) => guid);
  }

  /**
   * What is stored of the server's state of lines, by their guids. A run may have changed it beneath a
   * screen, which must not bring back what it has read before.
   */
  async getServerColumns(
    type: RecordType<{ guid: string }>,
    guids: string[],
  ): Promise<Map<string, object>> {
    const lines = await BaseDatabaseEntity.connection
      .getRepository(type)
      .createQueryBuilder('line')
      .where('line.guid IN (:...guids)', { guids })
      .getMany();
    const isOfServer = ([column]: [string, unknown]) => SERVER_COLUMNS.includes(column);
    return new Map(
      lines.map((line) => [line.guid, Object.fromEntries(Object.entries(line).filter(isOfServer))]),
    );
  }

  /**
   * The server has told what it has of a registration, and under which guid: what makes the changes follow that
   * wait on it here.
   */
  async joinBooked(guid: string, booked: BookedLines, serverGuid = guid): Promise<SqlStatement[]> {
    const jobHistory = { guid } as JobHistoryEntity;
    const [resources, items, responses, changes] = await Promise.all([
      this.getResources(jobHistory),
      this.getItems(jobHistory),
      this.getResponses(jobHistory),
      this.executeRawQuery<{ objectGuid: string; syncLock: string | null }>(
        `SELECT objectGuid, syncLock FROM changeLog WHERE ${isPending} AND primaryReferenceGuid = ?`,
        [guid],
      ),
    ]);
    const guidsOf = (rows: typeof changes) => new Set(rows.map(({ objectGuid }) => objectGuid));
    const sent = changes.filter(({ syncLock }) => syncLock);
    const lines = { resources, items, responses } satisfies LineLists;
    return [
      ...acceptBooked(lines, booked, guidsOf(changes), guidsOf(sent)),
      ...this.acceptHistory(guid, serverGuid),
    ];
  }

  /**
   * The server has a registration that was made here: from now on it goes by its changes. It may go on under
   * another guid, as when a colleague has begun the same job; what comes later must find it there.
   */
  acceptHistory(guid: string, serverGuid: string): SqlStatement[] {
    return [
      statement(
        'UPDATE OR REPLACE jobHistory SET guid = ?, createdOnClient = 0 WHERE guid = ?',
        serverGuid,
        guid,
      ),
      statement('UPDATE job SET jobHistoryGuid = ? WHERE jobHistoryGuid = ?', serverGuid, guid),
      ...moveEntries(guid, serverGuid),
    ];
  }

  /** The server has what was sent, all lines or those named: later changes are counted from that. */
  acceptLines(jobHistory: JobHistoryEntity, sent?: ReadonlySet<string>): SqlStatement[] {
    const accepted = LINE_KINDS.map(({ table, list, amounts }) => {
      const lines = (jobHistory[list] ?? []).filter(({ guid }) => !sent || sent.has(guid));
      // The user may have changed the stored amount since.
      return amounts
        ? {
            sql: `UPDATE ${table} SET ${amounts[1]} = ?, createdOnClient = 0 WHERE guid = ?`,
            rows: lines.map((line) => [readAmount(line, amounts[0]), line.guid]),
          }
        : {
            sql: `UPDATE ${table} SET createdOnClient = 0 WHERE guid = ?`,
            rows: lines.map(({ guid }) => [guid]),
          };
    });
    return [
      ...accepted,
      statement('UPDATE jobHistory SET changed = 1 WHERE guid = ?', jobHistory.guid),
    ];
  }
}
