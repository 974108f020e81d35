import { Injectable } from '@angular/core';
import type { JobEntity } from '@/job/Job/model/job.entity';
import type { JobGroupEntity } from '@/job/jobGroup/model/job-group.entity';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, statement, type SqlStatement } from '@/tools/database/sql';
import { getNewDateToday } from '@/tools/date-helpers';
import { JobHistoryItemEntity } from '../model/job-history-item.entity';
import { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import { JobHistoryResponseEntity } from '../model/job-history-response.entity';
import { JobHistoryEntity } from '../model/job-history.entity';

/** A picture travels with its registration once the server has its file; until then it waits alone. */
const isPending =
  `${getBooleanWhereClause(false, 'synced')} AND NOT (changeType = 'Images' AND objectGuid IN ` +
  `(SELECT guid FROM jobHistoryPicture WHERE ${getBooleanWhereClause(false, 'uploaded')}))`;

/** What the server has booked on the lines of a registration. */
export interface BookedAmounts {
  resources: Pick<JobHistoryResourceEntity, 'guid' | 'manhour'>[];
  items: Pick<JobHistoryItemEntity, 'guid' | 'quantity'>[];
}

@Injectable({ providedIn: 'root' })
export class JobHistoryDatabaseService extends BaseDatabaseEntity<JobHistoryEntity> {
  readonly dbTableName = 'jobHistory';
  readonly newAble = JobHistoryEntity;

  /** Removes deleted job histories and, with them, the pictures that belong to none. */
  deleteObsolete(): Promise<void> {
    return this.batch([
      { sql: `DELETE FROM jobHistory WHERE ${getBooleanWhereClause(true, 'deleted')}` },
      {
        sql:
          `DELETE FROM jobHistoryPicture ` +
          `WHERE ifnull(parentGuid, '') NOT IN (SELECT guid FROM jobHistory)`,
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

  /** The job of the registration, with nothing but its guid. */
  async getJobGuid({
    guid,
  }: Pick<JobHistoryEntity, 'guid'>): Promise<Pick<JobEntity, 'guid'> | undefined> {
    const jobs = await this.executeRawQuery<{ guid: string }>(
      'SELECT guid FROM job WHERE jobHistoryGuid = ? LIMIT 1',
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

  /** The registrations that the server must hear of, the longest unchanged first. */
  async getPendingGuids(): Promise<string[]> {
    const rows = await this.executeRawQuery<{ guid: string }>(
      `SELECT guid FROM jobHistory WHERE guid IN (
          SELECT objectGuid FROM changeLog WHERE ${isPending}
          UNION SELECT primaryReferenceGuid FROM changeLog WHERE ${isPending})
        ORDER BY modified`,
    );
    return rows.map(({ guid }) => guid);
  }

  /** Of a registration on its way nobody knows whether the server has it, until the answer comes. */
  markAsOnItsWay(guid: string): Promise<void> {
    return this.batch([
      statement(
        `UPDATE changeLog SET syncLock = ? WHERE primaryReferenceGuid = ? AND ${isPending}`,
        getNewDateToday().toISOString(),
        guid,
      ),
    ]);
  }

  /** The server's hours and quantities, from which the differences to send are counted. */
  acceptAmounts({ resources, items }: BookedAmounts): Promise<void> {
    return this.batch([
      {
        sql: 'UPDATE jobHistoryResource SET apiManhour = ?, createdOnClient = 0 WHERE guid = ?',
        rows: resources.map(({ guid, manhour }) => [manhour ?? 0, guid]),
      },
      {
        sql: 'UPDATE jobHistoryItem SET apiQuantity = ?, createdOnClient = 0 WHERE guid = ?',
        rows: items.map(({ guid, quantity }) => [quantity ?? 0, guid]),
      },
    ]);
  }

  /** The server has the registration as it is now; `moves` brings along what follows from its answer. */
  jobHistoryAfterSubmit(guid: string, moves: SqlStatement[] = []): Promise<void> {
    return this.batch([
      statement(
        `UPDATE changeLog SET synced = 1
          WHERE (primaryReferenceGuid = ? OR objectGuid = ?) AND ${isPending}`,
        guid,
        guid,
      ),
      ...this.acceptLinesStatements(guid),
      statement('UPDATE jobHistory SET changed = 1 WHERE guid = ?', guid),
      ...moves,
    ]);
  }

  /** The server got the lines along with their new job. */
  acceptLines(jobHistoryGuid: string): Promise<void> {
    return this.batch(this.acceptLinesStatements(jobHistoryGuid));
  }

  /** Later changes to the lines are counted from what the server has now. */
  private acceptLinesStatements(jobHistoryGuid: string): SqlStatement[] {
    const accept = (table: string, values: string) =>
      statement(
        `UPDATE ${table} SET ${values} createdOnClient = 0 WHERE jobHistoryGuid = ?`,
        jobHistoryGuid,
      );
    return [
      accept('jobHistoryResource', 'apiManhour = manhour,'),
      accept('jobHistoryItem', 'apiQuantity = quantity,'),
      accept('jobHistoryResponse', ''),
    ];
  }
}
