import { Subject } from 'rxjs';
import type {
  DataSource,
  FindManyOptions,
  FindOptionsWhere,
  Repository,
  SelectQueryBuilder,
} from 'typeorm';
import { NotStoredError } from '@/errors/not-stored-error';
import { isPending } from '@/shared/changeLog/services/pending-statements';
import { runBatch } from '@/tools/database/batch';
import { runUnlessRepeated } from '@/tools/database/repeated-batch';
import {
  allOf,
  getBooleanWhereClause,
  isOneOf,
  statement,
  where,
  type SqlCondition,
  type SqlStatement,
  type SqlValue,
} from '@/tools/database/sql';
import { hasPart, shortenSearch } from '@/tools/database/text-search';
import { toUpsert } from '@/tools/database/upsert';
import { FoundRows } from '@/tools/found-rows';
import { InOrder } from '@/tools/in-order';

export type RecordType<T> = new () => T;

/**
 * The base of every table service: one service per record type, each owning one table.
 * `dbTableName` is also the table's alias in every query, so conditions say `job.guid`.
 */
export abstract class BaseDatabaseEntity<T extends object & { guid?: string }> {
  /** The one connection of the app; the opener sets it. */
  static connection: DataSource;

  /** Tells once per start that the database is open and migrated; later listeners hear nothing. */
  static readonly connectionEventEmitter = new Subject<string>();
  static readonly connectionEventDone = 'Done';

  private static readonly turns = new InOrder();

  /** A screen lists so many records by itself; among more it waits for a search. */
  static readonly maxAutoSearchNumber = 100;

  /** Beyond this many hits, a component search shows its list only when asked to. */
  static readonly maxSearchResultsToShow = 500;

  abstract readonly dbTableName: string;
  /** The record class stored in the table. */
  abstract readonly newAble: RecordType<T>;

  private repo?: Repository<T>;

  getRepository(): Repository<T> {
    return (this.repo ??= BaseDatabaseEntity.connection.getRepository(this.newAble));
  }

  executeRawQuery<Row = Record<string, unknown>>(
    sql: string,
    values: readonly SqlValue[] = [],
  ): Promise<Row[]> {
    return BaseDatabaseEntity.connection.query(sql, [...values]);
  }

  /** All of the statements or none, with nothing between them. */
  async batch(statements: readonly SqlStatement[]): Promise<void> {
    await stored(runBatch(BaseDatabaseEntity.connection, statements));
  }

  /**
   * For whoever reads what the user has done, and then stores what follows from that: nobody else does so in
   * between. Such a step waits neither for the server nor for another turn.
   */
  inTurn<Result>(step: () => Promise<Result>): Promise<Result> {
    return BaseDatabaseEntity.turns.run(step);
  }

  /** Like `batch`, for an answer that most runs bring again: see `runUnlessRepeated`. */
  protected async batchUnlessRepeated(
    statements: readonly SqlStatement[],
    isSettled: string,
  ): Promise<void> {
    await stored(runUnlessRepeated(BaseDatabaseEntity.connection, statements, isSettled));
  }

  getAll(options?: FindManyOptions<T>): Promise<T[]> {
    return this.getRepository().find(options);
  }

  getCount(options?: FindManyOptions<T>): Promise<number> {
    return this.getRepository().count(options);
  }

  getCountForUnit(unitGuid: string): Promise<number> {
    return this.getCount({ where: { unitGuid } as unknown as FindOptionsWhere<T> });
  }

  async fetchOne(condition?: SqlCondition): Promise<T | undefined> {
    return (await this.selectFullyPopulatedData(condition).getOne()) ?? undefined;
  }

  /** `order` is one column expression such as `job.jobOrder`, ascending. */
  fetch(condition?: SqlCondition, order?: string): Promise<T[]> {
    const query = this.selectFullyPopulatedData(condition);
    return (order ? query.orderBy(order) : query).getMany();
  }

  /** Services whose records carry relations override this to join and select them. */
  selectFullyPopulatedData(condition?: SqlCondition): SelectQueryBuilder<T> {
    const query = this.getRepository().createQueryBuilder(this.dbTableName);
    return condition?.sql ? query.where(condition.sql, condition.values) : query;
  }

  getByGuid(guid: string): Promise<T | undefined> {
    return this.fetchOne(where(`${this.dbTableName}.guid = :guid`, { guid }));
  }

  /** The record with its eager relations. */
  async getByGuidComplete(guid: string): Promise<T | undefined> {
    const condition = { guid } as FindOptionsWhere<T>;
    return (await this.getRepository().findOneBy(condition)) ?? undefined;
  }

  async updateOrInsertEntity(record: T): Promise<T> {
    await this.batch(this.upsertStatements([record]));
    return record;
  }

  async updateOrInsertEntities(records: readonly T[]): Promise<readonly T[]> {
    await this.batch(this.upsertStatements(records));
    return records;
  }

  async deleteEntity(record: T): Promise<void> {
    await stored(this.getRepository().delete({ guid: record.guid } as FindOptionsWhere<T>));
  }

  /** For a row that goes together with other changes. */
  deleteStatement(guid: string): SqlStatement {
    return statement(`DELETE FROM "${this.dbTableName}" WHERE guid = ?`, guid);
  }

  markDeleted(record: T): Promise<T> {
    return this.updateOrInsertEntity(Object.assign(record, { deleted: true }));
  }

  async cleanupDataMarkedForDeletion(): Promise<void> {
    await this.batch([this.cleanupStatement()]);
  }

  protected cleanupStatement(): SqlStatement {
    return {
      sql: `DELETE FROM "${this.dbTableName}" WHERE ${getBooleanWhereClause(true, 'deleted')}`,
    };
  }

  async deleteAllData(): Promise<void> {
    await this.batch(this.deleteAllStatements());
  }

  deleteAllStatements(): SqlStatement[] {
    return [{ sql: `DELETE FROM "${this.dbTableName}"` }];
  }

  async deleteAllDataForUnit(unitGuid: string): Promise<void> {
    await this.batch(this.deleteForUnitStatements(unitGuid));
  }

  /** What removes a unit's rows; a download runs it in one batch with the rows that replace them. */
  deleteForUnitStatements(unitGuid: string): SqlStatement[] {
    return [{ sql: `DELETE FROM "${this.dbTableName}" WHERE unitGuid = ?`, rows: [[unitGuid]] }];
  }

  /** For records that go to the server as long as a change of theirs waits to be sent. */
  protected hasPendingChange(): SqlCondition {
    return where(
      `EXISTS (SELECT 1 FROM changeLog
        WHERE changeLog.objectGuid = ${this.dbTableName}.guid AND ${isPending})`,
    );
  }

  /** What `hasPendingChange` holds for, just as it is stored, the oldest first. */
  protected getPendingRows(): Promise<T[]> {
    const { sql } = this.hasPendingChange();
    return this.executeRawQuery<T>(
      `SELECT ${this.dbTableName}.* FROM ${this.dbTableName} WHERE ${sql} ORDER BY rowid`,
    );
  }

  searchLike(text: string, condition?: SqlCondition, isQr = false): Promise<T[]> {
    return this.selectHits(text, condition, isQr).getMany();
  }

  /** Like `searchLike`, for a list that can be long: it reads the records that come into view. */
  async find(
    text: string,
    condition?: SqlCondition,
    isQr = false,
    atMost?: number,
  ): Promise<FoundRows<T>> {
    const hits = await this.selectHits(text, condition, isQr)
      .select(`${this.dbTableName}.guid`, 'guid')
      .limit(atMost)
      .getRawMany<{ guid: string }>();
    return new FoundRows(
      hits.map(({ guid }) => guid),
      (guids) => this.getByGuids(guids),
    );
  }

  /** In no order. */
  getByGuids(guids: readonly string[]): Promise<T[]> {
    return this.fetch(isOneOf(`${this.dbTableName}.guid`, guids));
  }

  /**
   * What a search finds, in the order of the list. Services that offer one override this; `isQr` asks
   * for exact matches of a scanned code.
   */
  protected selectHits(
    _text: string,
    _condition?: SqlCondition,
    _isQr?: boolean,
  ): SelectQueryBuilder<T> {
    return this.selectFullyPopulatedData(where('FALSE'));
  }

  /** Every word of the text must occur in at least one of `searchColumns`. */
  protected getSearchLikeExpression(text: string): SqlCondition {
    const words = shortenSearch(text)
      .split(' ')
      .filter((word) => word !== '');
    return allOf(
      ...words.map((word, index) => this.hasText(this.getSearchColumns(), word, `word${index}`)),
    );
  }

  /** The columns in which the word search looks. */
  protected getSearchColumns(): readonly string[] {
    return [];
  }

  protected hasText(columns: readonly string[], text: string, name?: string): SqlCondition {
    return hasPart(
      columns.map((column) => `"${this.dbTableName}"."${column}"`),
      text,
      name,
    );
  }

  /**
   * What stores the records, each row whole: what a record lacks becomes NULL. Services whose records bring child
   * rows along override this.
   */
  upsertStatements(records: readonly T[]): SqlStatement[] {
    return records.length > 0 ? [this.upsertStatement(records)] : [];
  }

  /** For records of which the server tells only a part: what one lacks stays as it is stored. */
  protected upsertInPart(records: readonly T[]): SqlStatement[] {
    const table = BaseDatabaseEntity.connection.getMetadata(this.newAble);
    const names = table.columns.map(({ databaseName }) => databaseName);
    return records.map((record) => {
      const lacking = names.filter((name) => record[name as keyof T] === undefined);
      return toUpsert(table, [record], lacking);
    });
  }

  /** Like `upsertStatements`, also for the records of another table that come along. */
  upsertStatement<R extends object>(
    records: readonly R[],
    type: RecordType<R> = this.newAble as unknown as RecordType<R>,
  ): SqlStatement {
    return toUpsert(BaseDatabaseEntity.connection.getMetadata(type), records);
  }
}

async function stored<R>(writing: Promise<R>): Promise<R> {
  try {
    return await writing;
  } catch (error) {
    throw new NotStoredError(error);
  }
}
