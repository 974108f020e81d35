import { guidOf } from './ids.ts';
import type { Installation } from './installation.ts';
import type {
  ItemRecord,
  ServerRecord,
  StockLine,
  UnitRecord,
  WarehouseRecord,
} from './records.ts';
import { Refusal } from './router.ts';
import { field, pick, text } from './values.ts';

type Place = Pick<StockLine, 'guidForReferencedObject' | 'locationNo'>;

const isAt = (place: Place) => (line: StockLine) =>
  line.guidForReferencedObject === place.guidForReferencedObject &&
  line.locationNo === place.locationNo;

/** False when the item has no stock line at this place. */
export function changeStock(
  { items }: Installation,
  itemGuid: string,
  place: Place,
  change: (stock: number) => number,
): boolean {
  const item = items.get(itemGuid);
  if (!item?.warehouses.some(isAt(place))) {
    return false;
  }
  const warehouses = item.warehouses.map((line) =>
    isAt(place)(line) ? { ...line, stock: Number(change(line.stock).toFixed(9)) } : line,
  );
  items.put({ ...item, warehouses });
  return true;
}

function quantityOf(sent: unknown, name: string): number {
  const quantity = field(sent, name);
  if (typeof quantity !== 'number' || !Number.isFinite(quantity)) {
    throw new Refusal(400, 'The quantity is missing or no number.');
  }
  return quantity;
}

const CHANGES: Record<string, (stock: number, quantity: number) => number> = {
  WriteDownStock: (stock, quantity) => stock - quantity,
  WriteUpStock: (stock, quantity) => stock + quantity,
  StockTake: (_, quantity) => quantity,
};

/** An adjustment may come any number of times: its guid tells that it is booked already. */
export function adjustStock(
  installation: Installation,
  unit: UnitRecord,
  itemNo: string,
  sent: unknown,
): ServerRecord {
  const adjustments = installation.collection('stockAdjustments');
  const known = adjustments.get(text(sent, 'guid'));
  if (known) {
    return known;
  }
  const isOfUnit = (record: ServerRecord) => record.unitGuid === unit.guid;
  const item = installation.items.find((each) => isOfUnit(each) && each.itemNo === itemNo);
  const warehouse = installation
    .collection<WarehouseRecord>('warehouses')
    .find((each) => isOfUnit(each) && each.warehouseNo === text(sent, 'warehouseNo'));
  if (!item || !warehouse) {
    throw new Refusal(400, `Unit ${unit.unitNo} has no item ${itemNo} in this warehouse.`);
  }
  if (item['trackedItem'] || item['trackExpiry']) {
    throw new Refusal(400, `The stock of item ${itemNo} is tracked and cannot be adjusted.`);
  }
  const options = installation.options.find(isOfUnit);
  if (options?.['sparePartTextOnStockAdjustments'] && !text(sent, 'description')) {
    throw new Refusal(400, 'A stock adjustment needs a description.');
  }
  const type = text(sent, 'stockAdjustmentType');
  const quantity = quantityOf(sent, 'quantity');
  const locationNo = text(sent, 'itemLocationNo') || null;
  const place = { guidForReferencedObject: warehouse.guid, locationNo };
  const change = CHANGES[type];
  if (!change || !changeStock(installation, item.guid, place, (stock) => change(stock, quantity))) {
    throw new Refusal(400, `Item ${itemNo} does not lie there, or "${type}" is not known.`);
  }
  const fields = ['warehouseNo', 'itemLocationNo', 'description', 'itemNo'];
  return adjustments.put({
    ...pick(sent, fields),
    guid: text(sent, 'guid'),
    unitGuid: unit.guid,
    stockAdjustmentType: type,
    quantity,
  });
}

/** What arrives lies at no location until somebody has put it away. */
function putInto(
  installation: Installation,
  item: ItemRecord,
  to: WarehouseRecord,
  quantity: number,
) {
  const place = { guidForReferencedObject: to.guid, locationNo: null };
  if (changeStock(installation, item.guid, place, (stock) => stock + quantity)) {
    return;
  }
  const line: StockLine = {
    ...place,
    guid: guidOf(item.guid, to.guid),
    unitGuid: item.unitGuid,
    deleted: false,
    guidForMainObject: item.guid,
    standardWarehouse: false,
    stock: quantity,
    locationName: null,
    location: null,
  };
  installation.items.put({ ...item, warehouses: [...item.warehouses, line] });
}

/** Another unit has a record of its own for the same item, made when it first gets one. */
function itemOfUnit({ items }: Installation, item: ItemRecord, unitGuid: string): ItemRecord {
  const isSame = (each: ItemRecord) => each.unitGuid === unitGuid && each.itemNo === item.itemNo;
  return (
    items.find(isSame) ??
    items.put({
      ...item,
      guid: guidOf(item.guid, unitGuid),
      unitGuid,
      warehouses: [],
    })
  );
}

/** Like an adjustment, a movement is booked once however often it comes. */
export function moveStock(
  installation: Installation,
  unit: UnitRecord,
  sent: unknown,
): ServerRecord {
  const movements = installation.collection('stockMovements');
  const known = movements.get(text(sent, 'guid'));
  if (known) {
    return known;
  }
  const item = installation.items.get(text(sent, 'itemGuid'));
  const location = installation
    .collection('itemLocations')
    .get(text(sent, 'originItemLocationGuid'));
  const destination = installation
    .collection<WarehouseRecord>('warehouses')
    .get(text(sent, 'destinationWarehouseGuid'));
  if (item?.unitGuid !== unit.guid || text(sent, 'originUnitGuid') !== unit.guid) {
    throw new Refusal(400, `The moved item does not belong to unit ${unit.unitNo}.`);
  }
  if (!destination || destination.unitGuid !== text(sent, 'destinationUnitGuid')) {
    throw new Refusal(400, 'The warehouse to which the item goes does not exist any more.');
  }
  const quantity = quantityOf(sent, 'stockQuantity');
  const origin = {
    guidForReferencedObject: text(sent, 'originWarehouseGuid'),
    locationNo: (location?.['itemLocationNo'] as string) ?? null,
  };
  if (!changeStock(installation, item.guid, origin, (stock) => stock - quantity)) {
    throw new Refusal(400, `Item ${item.itemNo} does not lie where it is taken from.`);
  }
  const target = itemOfUnit(
    installation,
    installation.items.get(item.guid)!,
    destination.unitGuid as string,
  );
  putInto(installation, target, destination, quantity);
  const fields = ['itemGuid', 'originWarehouseGuid', 'destinationWarehouseGuid', 'stockQuantity'];
  return movements.put({
    ...pick(sent, fields),
    guid: text(sent, 'guid'),
    unitGuid: unit.guid,
  });
}
