import type { ItemWarehouseEntity } from '@/job/item/model/item-warehouse.entity';
import { isNullOrEmpty } from '@/tools/values';

/** A warehouse, or a location in it by its number. */
export interface StockPlace {
  warehouseGuid?: string | null;
  locationNo?: string | null;
}

/** Two warehouses may use the same numbers for their locations. */
export function isAt(line: ItemWarehouseEntity, { warehouseGuid, locationNo }: StockPlace) {
  return line.guidForReferencedObject === warehouseGuid && isSameLocation(line, locationNo);
}

/**
 * The lines of an item that its page shows, that of the chosen place first. Who found the item by a search
 * from the top sees where else it lies; who walked to a place sees that one.
 */
export function getWarehouseList(
  lines: readonly ItemWarehouseEntity[],
  place: StockPlace,
  isFoundFromTop: boolean,
): ItemWarehouseEntity[] {
  const shown = lines.filter(
    (line) =>
      isFoundFromTop ||
      isAt(line, place) ||
      (!isNullOrEmpty(place.locationNo) && line.locationNo === place.locationNo),
  );
  const own = shown.filter((line) => isAt(line, place));
  return [...own, ...shown.filter((line) => !own.includes(line))];
}

function isSameLocation({ locationNo }: ItemWarehouseEntity, other?: string | null): boolean {
  return isNullOrEmpty(other) ? isNullOrEmpty(locationNo) : locationNo === other;
}
