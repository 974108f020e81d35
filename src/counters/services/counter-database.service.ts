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

  /** Lets a counter show the latest reading entered on the device or, without any, the server's. */
  latestReadingStatement(counterGuid: string | null | undefined): SqlStatement {
    const isOwn = getBooleanWhereClause(true, 'createdOnClient');
    return statement(
      `UPDATE counter SET (latestReading, latestReadingDate, latestReadingRemark) = (
         SELECT value, valueDate, remark FROM (
           SELECT value, valueDate, remark, rowid AS entered FROM counterHistory
             WHERE counterGuid = ? AND ${isOwn}
           UNION ALL
           SELECT latestReadingFromAPI, latestReadingDateFromAPI, latestReadingRemarkFromAPI, NULL
             FROM counter WHERE guid = ?
         ) ORDER BY entered IS NULL, valueDate DESC, entered DESC LIMIT 1)
       WHERE guid = ?`,
      ...Array<string>(3).fill(counterGuid ?? ''),
    );
  }

  /** The server has taken a reading. It tells so itself only when counters are fetched again. */
  acceptedReadingStatement(reading: CounterHistoryEntity): SqlStatement {
    const { counterGuid, value, valueDate, remark } = reading;
    return statement(
      `UPDATE counter SET latestReadingFromAPI = ?, latestReadingDateFromAPI = ?,
         latestReadingRemarkFromAPI = ? WHERE guid = ?`,
      value ?? null,
      valueDate ?? null,
      remark ?? null,
      counterGuid ?? null,
    );
  }
}
