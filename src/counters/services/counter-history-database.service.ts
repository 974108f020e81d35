import { Injectable } from '@angular/core';
import type { SelectQueryBuilder } from 'typeorm';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, where, type SqlCondition } from '@/tools/database/sql';
import { CounterHistoryEntity } from '../model/counter-history.entity';

/** Readings that the server does not have yet. */
@Injectable({ providedIn: 'root' })
export class CounterHistoryDatabaseService extends BaseDatabaseEntity<CounterHistoryEntity> {
  readonly dbTableName = 'counterHistory';
  readonly newAble = CounterHistoryEntity;

  /** A reading goes to the server with its unit. */
  override selectFullyPopulatedData(
    condition?: SqlCondition,
  ): SelectQueryBuilder<CounterHistoryEntity> {
    return super
      .selectFullyPopulatedData(condition)
      .leftJoinAndSelect('counterHistory.unit', 'unit');
  }

  /** A counter's readings, the one entered last first. */
  getSavedReadings(counterGuid: string): Promise<CounterHistoryEntity[]> {
    const isOwn = getBooleanWhereClause(true, 'counterHistory.createdOnClient');
    return super
      .selectFullyPopulatedData(
        where(`counterHistory.counterGuid = :counterGuid AND ${isOwn}`, { counterGuid }),
      )
      .orderBy('counterHistory.createTimeStamp', 'DESC')
      .getMany();
  }

  /** Of all counters and units, as they were entered: each must lie above the one before it. */
  getCountersToSubmit(): Promise<CounterHistoryEntity[]> {
    return this.fetch(this.hasPendingChange(), 'counterHistory.createTimeStamp');
  }
}
