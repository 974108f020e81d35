import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { isPending } from '@/shared/changeLog/services/pending-statements';
import { StockAdjustmentEntity, type StockAdjustmentType } from '../model/stock-adjustment.entity';
import type { StockPlace } from './stock-place';

/** What was done to the stock of an item at one place. */
interface WaitingStockChange extends StockPlace {
  itemGuid: string;
  type: StockAdjustmentType;
  quantity: number;
}

@Injectable({ providedIn: 'root' })
export class StockAdjustmentDatabaseService extends BaseDatabaseEntity<StockAdjustmentEntity> {
  readonly dbTableName = 'stockAdjustment';
  readonly newAble = StockAdjustmentEntity;

  /** The bare rows, in the order in which they were stored. */
  getAllPending(): Promise<StockAdjustmentEntity[]> {
    return this.getPendingRows();
  }

  /** Adjustments, and movements from a place, that the server does not have yet; the oldest first. */
  getWaiting(): Promise<WaitingStockChange[]> {
    return this.executeRawQuery<WaitingStockChange>(
      `SELECT changeLog.primaryReferenceGuid AS itemGuid,
          ifnull(stockAdjustment.stockAdjustmentType, 'WriteDownStock') AS type,
          ifnull(stockAdjustment.quantity, stockMovement.stockQuantity) AS quantity,
          ifnull(warehouse.guid, stockMovement.originWarehouseGuid) AS warehouseGuid,
          ifnull(stockAdjustment.itemLocationNo, itemLocation.itemLocationNo) AS locationNo
        FROM changeLog
        LEFT JOIN stockAdjustment ON stockAdjustment.guid = changeLog.objectGuid
        LEFT JOIN stockMovement ON stockMovement.guid = changeLog.objectGuid
        LEFT JOIN warehouse ON warehouse.warehouseNo = stockAdjustment.warehouseNo
        LEFT JOIN itemLocation ON itemLocation.guid = stockMovement.originItemLocationGuid
        WHERE ${isPending} AND ifnull(stockAdjustment.guid, stockMovement.guid) IS NOT NULL
        ORDER BY changeLog.rowid`,
    );
  }
}
