import { Injectable } from '@angular/core';
import type { SelectQueryBuilder } from 'typeorm';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import {
  allOf,
  getBooleanWhereClause,
  statement,
  type SqlCondition,
  type SqlStatement,
} from '@/tools/database/sql';
import { hasCode } from '@/tools/database/text-search';
import type { CounterHistoryEntity } from '../model/counter-history.entity';
import { CounterEntity } from '../model/counter.entity';

const isOwn = getBooleanWhereClause(true, 'createdOnClient');

const showLatestReading = `UPDATE counter SET (latestReading, latestReadingDate, latestReadingRemark) = (
  SELECT value, valueDate, remark FROM (
    SELECT value, valueDate, remark, rowid AS entered FROM counterHistory
      WHERE counterGuid = counter.guid AND ${isOwn}
    UNION ALL
    SELECT counter.latestReadingFromAPI, counter.latestReadingDateFromAPI,
      counter.latestReadingRemarkFromAPI, NULL
  ) ORDER BY datetime(valueDate) DESC, entered DESC LIMIT 1)`;

@Injectable({ providedIn: 'root' })
export class CounterDatabaseService extends BaseDatabaseEntity<CounterEntity> {
  readonly dbTableName = 'counter';
  readonly newAble = CounterEntity;

  /** A counter says little without its type. */
  override selectFullyPopulatedData(condition?: SqlCondition): SelectQueryBuilder<CounterEntity> {
    return super
      .selectFullyPopulatedData(condition)
      .leftJoinAndSelect('counter.counterType', 'counterType');
  }

  protected override selectHits(text: string, condition?: SqlCondition, isQr = false) {
    const found = isQr
      ? hasCode(text, ['counter.counterNo'], 'ct', ['counter.guid', 'counter.counterNo'])
      : this.hasText(['name', 'counterNo'], text);
    return this.selectFullyPopulatedData(allOf(found, condition))
      .orderBy('counter.order')
      .addOrderBy('counter.counterNo');
  }

  /** What the server tells of a counter does not hide a newer reading that it has not taken yet. */
  override upsertStatements(counters: readonly CounterEntity[]): SqlStatement[] {
    const statements = super.upsertStatements(counters);
    const isRead = `guid IN (SELECT counterGuid FROM counterHistory WHERE ${isOwn})`;
    return statements.length > 0
      ? [...statements, statement(`${showLatestReading} WHERE ${isRead}`)]
      : [];
  }

  /** Lets a counter show its newest reading, whether it was entered on the device or in the office. */
  latestReadingStatement(counterGuid: string | null | undefined): SqlStatement {
    return statement(`${showLatestReading} WHERE guid = ?`, counterGuid ?? '');
  }

  /** The server has taken a reading. It tells so itself only when counters are fetched again. */
  acceptedReadingStatement(reading: CounterHistoryEntity): SqlStatement {
    const { counterGuid, value, valueDate, remark } = reading;
    return statement(
      `UPDATE counter SET latestReadingFromAPI = ?, latestReadingDateFromAPI = ?,
         latestReadingRemarkFromAPI = ?
       WHERE guid = ? AND ifnull(datetime(latestReadingDateFromAPI) <= datetime(?), 1)`,
      value ?? null,
      valueDate ?? null,
      remark ?? null,
      counterGuid ?? null,
      valueDate ?? null,
    );
  }
}
