import { Injectable, inject } from '@angular/core';
import type { ItemWarehouseEntity } from '@/job/item/model/item-warehouse.entity';
import type { ItemEntity } from '@/job/item/model/item.entity';
import { ItemWarehouseService } from '@/job/item/services/item-warehouse.service';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { ChangeOwner, WorkEntry } from '@/shared/changeLog/model/change-owner';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { newGuid } from '@/tools/guid';
import { noName } from '@/tools/record-texts';
import { StockAdjustmentEntity } from '../model/stock-adjustment.entity';
import { StockAdjustmentApiService } from './stock-adjustment-api.service';
import { StockAdjustmentDatabaseService } from './stock-adjustment-database.service';
import { getChangeType, newStockValue } from './stock-adjustment-rules';
import { isAt } from './stock-place';

/** Corrections of the stock that the user finds at a place. */
@Injectable({ providedIn: 'root' })
export class StockAdjustmentService
  extends BusinessBaseService<StockAdjustmentEntity, StockAdjustmentDatabaseService>
  implements ChangeOwner
{
  protected readonly databaseService = inject(StockAdjustmentDatabaseService);
  protected readonly apiService = inject(StockAdjustmentApiService);
  private readonly lines = inject(ItemWarehouseService);
  private readonly changeLog = inject(ChangeLogService);

  /** A card on which the user can adjust a stock line; nothing is stored yet. */
  buildStockAdjustmentObject(line: ItemWarehouseEntity, item: ItemEntity): StockAdjustmentEntity {
    return Object.assign(new StockAdjustmentEntity(), {
      guid: newGuid(),
      warehouseNo: line.warehouse?.warehouseNo,
      warehouseName: line.warehouse?.name,
      itemLocationNo: line.locationNo,
      itemLocationName: line.locationName,
      stock: line.stock,
      oldStockValue: line.stock,
      itemNo: item.itemNo,
      itemName: item.name,
      supplierItemNo: item.standardSupplierItemNo,
      measureUnitNo: item.measureUnitNo,
      price: null,
      stockAdjustmentType: 'WriteDownStock',
      fromKolvaneApp: true,
    });
  }

  buildStockAdjustmentObjects(
    lines: readonly ItemWarehouseEntity[],
    item: ItemEntity,
  ): StockAdjustmentEntity[] {
    return lines.map((line) => this.buildStockAdjustmentObject(line, item));
  }

  /** Gives the line its new stock and answers it. */
  async saveAdjustment(
    adjustment: StockAdjustmentEntity,
    line: ItemWarehouseEntity,
    item: ItemEntity,
  ): Promise<number> {
    const { guid, quantity, stockAdjustmentType } = adjustment;
    const stock = newStockValue(line.stock, stockAdjustmentType, quantity ?? 0);
    await this.databaseService.batch([
      this.lines.stockStatement(line, stock),
      ...this.databaseService.upsertStatements([adjustment]),
      ...this.changeLog.changeStatements({
        objectGuid: guid,
        displayName: noName(item.itemNo, item.name),
        changeType: getChangeType(stockAdjustmentType),
        primaryReferenceGuid: item.guid,
        unitGuid: item.unitGuid,
        changeValue: quantity ?? 0,
      }),
    ]);
    return stock;
  }

  async describe({ objectGuid }: ChangeLogEntity): Promise<WorkEntry[]> {
    const adjustment = await this.databaseService.getByGuid(objectGuid);
    if (!adjustment) return [];
    const { warehouseNo, warehouseName, quantity, description } = adjustment;
    return [{ name: noName(warehouseNo, warehouseName), amount: quantity, text: description }];
  }

  /**
   * Items come with the stock that the server knows of. What still waits to be sent counts here all the same:
   * who does not see it enters it a second time.
   */
  async addWaiting(received: readonly ItemEntity[]): Promise<void> {
    const waiting = await this.databaseService.getWaiting();
    if (waiting.length === 0) return;
    const items = new Map(received.map((item) => [item.guid, item]));
    for (const { itemGuid, type, quantity, ...place } of waiting) {
      const line = items.get(itemGuid)?.warehouses?.find((each) => isAt(each, place));
      if (line) line.stock = newStockValue(line.stock, type, quantity);
    }
  }

  /** The item comes again with the server's stock. */
  discard(change: ChangeLogEntity): Promise<void> {
    return this.changeLog.discard(change, this.databaseService.deleteStatement(change.objectGuid));
  }
}
