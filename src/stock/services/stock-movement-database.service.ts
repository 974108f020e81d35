import { Injectable } from '@angular/core';
import type { SelectQueryBuilder } from 'typeorm';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import type { SqlCondition } from '@/tools/database/sql';
import { StockMovementEntity } from '../model/stock-movement.entity';

@Injectable({ providedIn: 'root' })
export class StockMovementDatabaseService extends BaseDatabaseEntity<StockMovementEntity> {
  readonly dbTableName = 'stockMovement';
  readonly newAble = StockMovementEntity;

  override selectFullyPopulatedData(
    condition?: SqlCondition,
  ): SelectQueryBuilder<StockMovementEntity> {
    return super
      .selectFullyPopulatedData(condition)
      .leftJoinAndSelect('stockMovement.item', 'item');
  }

  /** The bare rows, in the order in which they were stored. */
  getStockMovementsToSubmit(): Promise<StockMovementEntity[]> {
    return this.getPendingRows();
  }
}
