import { signal, type Type } from '@angular/core';
import type { StockItem, StockLine } from '@/job/item/model/item-warehouse.entity';
import { ItemEntity } from '@/job/item/model/item.entity';
import { WarehouseEntity } from '@/job/warehouse/model/warehouse.entity';
import { newGuid } from '@/tools/guid';
import { noName } from '@/tools/record-texts';
import { ItemLocationEntity } from './item-location.entity';

type ListedRecord = WarehouseEntity | ItemLocationEntity | ItemEntity;

/** One row of the stock browser: a warehouse, a location, or the stock of an item at one place. */
export class StockListObject {
  /** Identifies the row, not its record: an item has one for each place where it lies. */
  readonly guid = newGuid();
  objectGuid = '';
  objectNo = '';
  objectName?: string | null;
  /** None for a search, which is no row but holds the text that found its hits. */
  objectType?: Type<ListedRecord>;
  icon = '';
  /** The one whose content this row belongs to. */
  parentStockListObject?: StockListObject;
  /** The search that found the row. */
  searchValue: string | null = null;
  qrSearch = false;

  // Of an item's row.
  measureUnitNo?: string | null;
  supplierItemNo?: string | null;
  locationNo?: string | null;
  locationName?: string | null;
  warehouseGuid?: string | null;
  warehouseNo?: string | null;
  warehouseName?: string | null;
  itemLocationGuid: string | null = null;
  /** Changes on view when the user adjusts it. */
  readonly stock = signal<number | null | undefined>(undefined);

  get noName(): string {
    return noName(this.objectNo, this.objectName);
  }

  get locationNoName(): string {
    return noName(this.locationNo, this.locationName);
  }

  get warehouseNoName(): string {
    return noName(this.warehouseNo, this.warehouseName);
  }

  get isItem(): boolean {
    return this.objectType === ItemEntity;
  }

  get isItemLocation(): boolean {
    return this.objectType === ItemLocationEntity;
  }

  get isWarehouse(): boolean {
    return this.objectType === WarehouseEntity;
  }

  setSearchValue(searchValue: string | null, qrSearch: boolean): this {
    return Object.assign(this, { searchValue, qrSearch });
  }
}

export function buildStockListObjectWarehouse(
  { guid, warehouseNo, name }: WarehouseEntity,
  searchValue: string | null,
): StockListObject {
  return Object.assign(new StockListObject(), {
    objectGuid: guid,
    objectNo: warehouseNo,
    objectName: name,
    objectType: WarehouseEntity,
    icon: './assets/images/warehouse_icon.svg',
    warehouseGuid: guid,
    searchValue,
  });
}

/** Outside its warehouse, a location tells to which one it belongs. */
export function buildStockListObjectItemLocation(
  { guid, itemLocationNo, name, ...location }: ItemLocationEntity,
  parentStockListObject: StockListObject | undefined,
  searchValue: string | null,
): StockListObject {
  return Object.assign(new StockListObject(), {
    objectGuid: guid,
    objectNo: itemLocationNo ?? '',
    objectName: name,
    objectType: ItemLocationEntity,
    icon: './assets/images/itemLocation_icon.svg',
    warehouseGuid: location.warehouseGuid,
    ...(!parentStockListObject?.objectGuid && {
      warehouseNo: location.warehouseNo,
      warehouseName: location.warehouseName,
    }),
    parentStockListObject,
    searchValue,
  });
}

export function buildStockListObjectItem(
  item: StockItem,
  line: StockLine,
  parentStockListObject?: StockListObject,
  searchValue: string | null = null,
): StockListObject {
  const row = Object.assign(new StockListObject(), {
    objectGuid: item.guid,
    objectNo: item.itemNo ?? '',
    objectName: item.name,
    objectType: ItemEntity,
    icon: './assets/images/items.svg',
    parentStockListObject,
    searchValue,
    measureUnitNo: item.measureUnitNo,
    supplierItemNo: item.standardSupplierItemNo,
    locationNo: line.locationNo,
    locationName: line.locationName,
    warehouseGuid: line.guidForReferencedObject,
    warehouseNo: line.warehouse?.warehouseNo,
    warehouseName: line.warehouse?.name,
    itemLocationGuid: line.itemLocation?.guid ?? null,
  });
  row.stock.set(line.stock);
  return row;
}
