import { Injectable, inject } from '@angular/core';
import type { ItemWarehouseEntity, StockItem } from '@/job/item/model/item-warehouse.entity';
import type { ItemEntity } from '@/job/item/model/item.entity';
import { ItemService } from '@/job/item/services/item.service';
import { WarehouseService } from '@/job/warehouse/services/warehouse.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { isNullOrEmpty, isTrue } from '@/tools/values';
import {
  buildStockListObjectItem,
  buildStockListObjectItemLocation,
  buildStockListObjectWarehouse,
  StockListObject,
} from '../model/stock-list-object';
import { ItemLocationService } from './item-location.service';
import { isAt } from './stock-place';

export type StockView = 'stocks' | 'favorite';

/** Where the user is in a view: the way from the top, and what he searches for there. */
export interface StockPosition {
  breadcrumbObjects: readonly StockListObject[];
  text: string;
  isQr: boolean;
  /** He came back to what a search from the top had found. */
  isBackAtSearch?: boolean;
}

const TOP: StockPosition = { breadcrumbObjects: [], text: '', isQr: false };

/** The tree of warehouses, locations and stock, and the locations that the user keeps at hand. */
@Injectable({ providedIn: 'root' })
export class StockService {
  private readonly warehouses = inject(WarehouseService);
  private readonly locations = inject(ItemLocationService);
  private readonly items = inject(ItemService);
  private readonly storage = inject(LocalStorageService);
  private readonly units = inject(UnitService);

  private view: StockView = 'stocks';
  private unitGuid?: string;
  private positions: Record<StockView, StockPosition> = { stocks: TOP, favorite: TOP };
  /** The user comes back from an item, and finds the other view as he left it, too. */
  skipClear = false;

  /** The item's row that was opened last. */
  selectedItem?: StockListObject;
  /** The items that the browser lists: the page of one leads to the next. */
  itemList: readonly StockListObject[] = [];

  /** Where the user left the browser, unless another unit is selected by now. */
  async resume(): Promise<{ view: StockView; position: StockPosition }> {
    this.view = (await this.storage.getLastStockListSelected()) ?? 'stocks';
    const { guid } = await this.units.getSelectedUnit();
    if (guid !== this.unitGuid) this.positions = { stocks: TOP, favorite: TOP };
    else if (!this.skipClear) {
      this.positions = { stocks: TOP, favorite: TOP, [this.view]: this.position };
    }
    this.unitGuid = guid;
    this.skipClear = false;
    return { view: this.view, position: this.position };
  }

  /** Each view remembers where the user is in it. */
  changeView(view: StockView): StockPosition {
    this.view = view;
    void this.storage.setLastStockListSelected(view);
    return this.position;
  }

  get position(): StockPosition {
    return this.positions[this.view];
  }

  set position(position: StockPosition) {
    this.positions[this.view] = position;
  }

  getRows({ breadcrumbObjects, text, isQr }: StockPosition): Promise<StockListObject[]> {
    const container = breadcrumbObjects.at(-1);
    const search = text || null;
    if (container) return this.getItemLocationAndItemsForStockListObject(container, search, isQr);
    return this.view === 'stocks'
      ? this.getRootLevelStockListObject(search, isQr)
      : this.getFavoriteStockListObject(search, isQr);
  }

  /** The warehouses of the selected unit; a search also finds locations and items of every warehouse. */
  async getRootLevelStockListObject(
    text: string | null,
    qrSearch = false,
  ): Promise<StockListObject[]> {
    const found = await this.warehouses.getStockWarehouses(text);
    const rows = found.map((warehouse) => buildStockListObjectWarehouse(warehouse, text));
    if (isNullOrEmpty(text)) return rows;
    const search = new StockListObject().setSearchValue(text, qrSearch);
    return [
      ...rows,
      ...(await this.getItemLocationAndItemsForStockListObject(search, text, qrSearch)),
    ];
  }

  /** The user's locations; a search also finds the items that lie there. */
  async getFavoriteStockListObject(
    text: string | null,
    qrSearch = false,
  ): Promise<StockListObject[]> {
    const guids = await this.storage.getStockFavorite();
    if (guids.length === 0) return [];
    const found = await this.locations.getFavoriteItemLocations(text, guids, qrSearch);
    const rows = found.map((each) => buildStockListObjectItemLocation(each, undefined, text));
    if (isNullOrEmpty(text)) return rows;
    for (const place of await this.locations.getFavoriteItemLocations(null, guids)) {
      const { warehouseGuid, itemLocationNo } = place;
      const items = await this.items.getItemsForWarehouse(
        warehouseGuid,
        itemLocationNo,
        text,
        qrSearch,
      );
      rows.push(...listStock(items, undefined, text));
    }
    return rows;
  }

  /** What lies in a warehouse or location, or what a search finds there or everywhere. */
  async getItemLocationAndItemsForStockListObject(
    container: StockListObject,
    text: string | null,
    qrSearch = false,
  ): Promise<StockListObject[]> {
    const locations = await this.locations.getItemLocationForWarehouse(
      container.objectGuid,
      text,
      qrSearch,
    );
    // Two warehouses may use the same numbers.
    const items = await this.items.getItemsForWarehouse(
      container.warehouseGuid,
      container.isItemLocation ? container.objectNo : null,
      text,
      qrSearch,
    );
    return [
      ...locations.map((each) => buildStockListObjectItemLocation(each, container, text)),
      ...listStock(items, container, text),
    ];
  }

  async setFavoriteOnItemLocation(guid: string): Promise<void> {
    const guids = await this.storage.getStockFavorite();
    if (!guids.includes(guid)) await this.storage.setStockFavorite([...guids, guid]);
  }

  async unsetFavoriteOnItemLocation(guid: string): Promise<void> {
    const guids = await this.storage.getStockFavorite();
    await this.storage.setStockFavorite(guids.filter((each) => each !== guid));
  }

  /** Where an item lies that a page is opened for. The app may have started anew since it was chosen. */
  async selectItem(
    itemGuid: string,
    warehouseGuid: string,
    itemLocationGuid: string | null,
  ): Promise<StockListObject | undefined> {
    const { selectedItem } = this;
    const isSelected =
      selectedItem?.objectGuid === itemGuid &&
      selectedItem.warehouseGuid === warehouseGuid &&
      selectedItem.itemLocationGuid === itemLocationGuid;
    if (!isSelected) {
      this.selectedItem = await this.readItem(itemGuid, warehouseGuid, itemLocationGuid);
    }
    return this.selectedItem;
  }

  /** The user goes on with the stock at one of the item's places. */
  select(item: ItemEntity, line: ItemWarehouseEntity): StockListObject {
    const listed = this.itemList.find((row) => isRowOf(row, line));
    return (this.selectedItem = listed ?? buildStockListObjectItem(item, line));
  }

  /** The list beside the page on which the stock has changed shows it, too. */
  showNewStock(line: ItemWarehouseEntity, stock: number): void {
    const rows = this.selectedItem ? [this.selectedItem, ...this.itemList] : this.itemList;
    for (const row of rows) {
      if (isRowOf(row, line)) row.stock.set(stock);
    }
  }

  /** The server alone keeps account of single pieces and of those that expire. */
  canAdjustStock(item: ItemEntity | null | undefined): boolean {
    return !!item && !isTrue(item.trackedItem) && !isTrue(item.trackExpiry);
  }

  private async readItem(
    itemGuid: string,
    warehouseGuid: string,
    itemLocationGuid: string | null,
  ): Promise<StockListObject | undefined> {
    const item = await this.items.getItemWithWarehouses(itemGuid);
    const location = itemLocationGuid
      ? await this.locations.getByGuid(itemLocationGuid)
      : undefined;
    if (!item || (itemLocationGuid && !location)) return undefined;
    const line = item.warehouses?.find((each) =>
      isAt(each, { warehouseGuid, locationNo: location?.itemLocationNo }),
    );
    return line && buildStockListObjectItem(item, line);
  }
}

function isRowOf(row: StockListObject, line: ItemWarehouseEntity): boolean {
  return row.objectGuid === line.guidForMainObject && isAt(line, row);
}

/** An item has a row for each place where it lies. */
function listStock(
  items: readonly StockItem[],
  container: StockListObject | undefined,
  text: string | null,
): StockListObject[] {
  return items.flatMap((item) =>
    (item.warehouses ?? []).map((line) => buildStockListObjectItem(item, line, container, text)),
  );
}
