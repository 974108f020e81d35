import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { StockAdjustmentEntity } from '../model/stock-adjustment.entity';

@Injectable({ providedIn: 'root' })
export class StockAdjustmentDatabaseService extends BaseDatabaseEntity<StockAdjustmentEntity> {
  readonly dbTableName = 'stockAdjustment';
  readonly newAble = StockAdjustmentEntity;

  /** The bare rows, in the order in which they were stored. */
  getAllPending(): Promise<StockAdjustmentEntity[]> {
    return this.getPendingRows();
  }
}
