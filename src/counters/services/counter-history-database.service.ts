/*
 * Keeps entered readings in the `counterHistory` table through the shared reading service, which
 * learns here that `counterGuid` names the owner of a reading.
 */
import { Injectable } from '@angular/core';
import type { SelectQueryBuilder } from 'typeorm';
import { ReadingDatabaseService } from '@/shared/services/reading-database.service';
import type { SqlCondition } from '@/tools/database/sql';
import { CounterHistoryEntity } from '../model/counter-history.entity';

@Injectable({ providedIn: 'root' })
export class CounterHistoryDatabaseService extends ReadingDatabaseService<CounterHistoryEntity> {
  readonly dbTableName = 'counterHistory';
  readonly newAble = CounterHistoryEntity;
  protected readonly ownerColumn = 'counterGuid';

  /** A reading goes to the server with its unit. */
  override selectFullyPopulatedData(
    condition?: SqlCondition,
  ): SelectQueryBuilder<CounterHistoryEntity> {
    // The left join keeps a reading whose unit is not stored; `CounterService` deals with the
    // absent unit when it submits.
    return super
      .selectFullyPopulatedData(condition)
      .leftJoinAndSelect('counterHistory.unit', 'unit');
  }

  getCountersToSubmit(): Promise<CounterHistoryEntity[]> {
    return this.getReadingsToSubmit();
  }
}
