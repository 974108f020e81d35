import { Injectable, inject, signal } from '@angular/core';
import type { ItemWarehouseEntity } from '@/job/item/model/item-warehouse.entity';
import type { ItemEntity } from '@/job/item/model/item.entity';
import { ItemWarehouseService } from '@/job/item/services/item-warehouse.service';
import { ItemService } from '@/job/item/services/item.service';
import type { WarehouseEntity } from '@/job/warehouse/model/warehouse.entity';
import { WarehouseService } from '@/job/warehouse/services/warehouse.service';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { ChangeOwner, WorkEntry } from '@/shared/changeLog/model/change-owner';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { newGuid } from '@/tools/guid';
import { noName } from '@/tools/record-texts';
import { StockMovementEntity } from '../model/stock-movement.entity';
import { StockMovementApiService } from './stock-movement-api.service';
import { StockMovementDatabaseService } from './stock-movement-database.service';
import { newStockValue } from './stock-adjustment-rules';
import { StockService } from './stock.service';

/** Where a movement takes the item from. */
export interface MovementOrigin {
  item: ItemEntity;
  itemWarehouse: ItemWarehouseEntity;
  itemLocationGuid: string | null;
}

/** Items on their way from one place to a warehouse, maybe of another unit. */
@Injectable({ providedIn: 'root' })
export class StockMovementService
  extends BusinessBaseService<StockMovementEntity, StockMovementDatabaseService>
  implements ChangeOwner
{
  protected readonly databaseService = inject(StockMovementDatabaseService);
  protected readonly apiService = inject(StockMovementApiService);
  private readonly items = inject(ItemService);
  private readonly lines = inject(ItemWarehouseService);
  private readonly stock = inject(StockService);
  private readonly units = inject(UnitService);
  private readonly warehouses = inject(WarehouseService);
  private readonly changeLog = inject(ChangeLogService);

  // The movement that the user prepares; it outlives the way to the lists from which he picks.
  readonly destinationUnit = signal<UnitEntity | undefined>(undefined);
  readonly destinationWarehouse = signal<WarehouseEntity | undefined>(undefined);
  /** As it was typed. */
  readonly stockQuantity = signal('');

  /**
   * The stock from which the user moves some. Nothing when the item does not lie there any more: no other
   * stock may take its place.
   */
  async initializeData(
    itemGuid: string,
    warehouseGuid: string,
    itemLocationGuid: string | null,
  ): Promise<MovementOrigin | undefined> {
    const place = await this.stock.selectItem(itemGuid, warehouseGuid, itemLocationGuid);
    const item = await this.items.getByGuid(itemGuid);
    // The server finds a location by its guid alone.
    if (!item || !place || (place.locationNo && !itemLocationGuid)) return undefined;
    const itemWarehouse = await this.lines.getLine(itemGuid, warehouseGuid, place.locationNo);
    return itemWarehouse && { item, itemWarehouse, itemLocationGuid };
  }

  /** Another unit has other warehouses. */
  setSelectedUnit(unit: UnitEntity): void {
    if (unit.guid === this.destinationUnit()?.guid) return;
    this.destinationUnit.set(unit);
    this.destinationWarehouse.set(undefined);
  }

  /** Forgets the destination and the quantity. */
  clearData(): void {
    this.destinationUnit.set(undefined);
    this.destinationWarehouse.set(undefined);
    this.stockQuantity.set('');
  }

  /** The stock at the destination changes once the server has moved the items. */
  async saveStockMovement(origin: MovementOrigin, quantity: number): Promise<void> {
    const { item, itemWarehouse, itemLocationGuid } = origin;
    // A favourite place may be another unit's than the selected one.
    const { guid: unitGuid } = await this.units.getUnitOrSelected(item.unitGuid);
    const movement = Object.assign(new StockMovementEntity(), {
      guid: newGuid(),
      unitGuid,
      itemGuid: item.guid,
      originUnitGuid: unitGuid,
      originWarehouseGuid: itemWarehouse.guidForReferencedObject,
      originItemLocationGuid: itemLocationGuid,
      destinationUnitGuid: this.destinationUnit()?.guid,
      destinationWarehouseGuid: this.destinationWarehouse()?.guid,
      stockQuantity: quantity,
    });
    const stock = newStockValue(itemWarehouse.stock, 'WriteDownStock', quantity);
    await this.databaseService.batch([
      ...this.databaseService.upsertStatements([movement]),
      ...this.changeLog.changeStatements({
        objectGuid: movement.guid,
        displayName: item.itemNo,
        changeType: 'StockMovement',
        primaryReferenceGuid: item.guid,
        changeValue: quantity,
      }),
      this.lines.stockStatement(itemWarehouse, stock),
    ]);
    this.stock.showNewStock(itemWarehouse, stock);
    this.clearData();
  }

  /** Where to, and how much. */
  async describe({ objectGuid }: ChangeLogEntity): Promise<WorkEntry[]> {
    const movement = await this.databaseService.getByGuid(objectGuid);
    if (!movement) return [];
    const { destinationWarehouseGuid, stockQuantity } = movement;
    const to = await this.warehouses.getByGuid(destinationWarehouseGuid ?? '');
    return [{ name: noName(to?.warehouseNo, to?.name), amount: stockQuantity }];
  }

  /** The item comes again with the server's stock. */
  discard(change: ChangeLogEntity): Promise<void> {
    return this.changeLog.discard(change, this.databaseService.deleteStatement(change.objectGuid));
  }
}
