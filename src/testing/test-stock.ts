/*
 * Adjusts and moves stock through the services, starting from texts and numbers that a test can
 * name. Both operations look the item up by text and take the first hit. An adjustment is made on
 * one of the item's warehouse lines, while a movement first puts its destination on the movement
 * service and then saves from an origin.
 */
import { TestBed } from '@angular/core/testing';
import { ItemService } from '@/job/item/services/item.service';
import { WarehouseService } from '@/job/warehouse/services/warehouse.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { StockAdjustmentEntity } from '@/stock/model/stock-adjustment.entity';
import { ItemLocationService } from '@/stock/services/item-location.service';
import { StockAdjustmentService } from '@/stock/services/stock-adjustment.service';
import { StockMovementService } from '@/stock/services/stock-movement.service';

export async function findItem(text: string) {
  const items = TestBed.inject(ItemService);
  // Without a hit the destructuring throws. The hit serves only for its guid: the item is read
  // again to get its warehouses.
  const [{ guid }] = await items.searchLike(text);
  return (await items.getItemWithWarehouses(guid))!;
}

/** `place` is a warehouse, or a location in it: "DS/FLOOR". */
export async function adjustStock(
  text: string,
  place: string,
  change: Partial<StockAdjustmentEntity>,
): Promise<number> {
  const adjustments = TestBed.inject(StockAdjustmentService);
  const item = await findItem(text);
  // A missing location is filtered out before joining, so "DS" matches only a line without a
  // location, and "DS/FLOOR" only the line for that location.
  const line = item.warehouses!.find(
    ({ warehouse, locationNo }) =>
      [warehouse?.warehouseNo, locationNo].filter(Boolean).join('/') === place,
  )!;
  const card = adjustments.buildStockAdjustmentObject(line, item);
  // The changes overwrite the prepared card's fields; what they leave out stays as the service
  // built it from line and item.
  return adjustments.saveAdjustment(Object.assign(card, change), line, item);
}

/** From the floor of the deck store to another unit. */
export async function moveStock(
  text: string,
  unitName: string,
  warehouseNo: string,
  quantity: number,
): Promise<void> {
  const movements = TestBed.inject(StockMovementService);
  const [unit] = (await TestBed.inject(UnitService).getAll()).filter(
    (each) => each.name === unitName,
  );
  const warehouses = await TestBed.inject(WarehouseService).getAll();
  // Saving receives only the origin and the quantity, so unit and destination warehouse have to be
  // on the service before that.
  movements.setSelectedUnit(unit);
  movements.destinationWarehouse.set(warehouses.find((each) => each.warehouseNo === warehouseNo));
  const locations = await TestBed.inject(ItemLocationService).getAll();
  const floor = locations.find(
    (each) => each.warehouseNo === 'DS' && each.itemLocationNo === 'FLOOR',
  )!;
  const { guid } = await findItem(text);
  // The origin is the item at one exact place, named by the guids of item, warehouse and location.
  const origin = await movements.initializeData(guid, floor.warehouseGuid!, floor.guid);
  await movements.saveStockMovement(origin!, quantity);
}
