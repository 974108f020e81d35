/*
 * Stores items together with their stock lines and answers searches for both. Writing and deleting
 * cover the two tables in one list of statements, so that lines do not outlast their items.
 * Reading either finds items by text or code, optionally with a job's plans, or starts from a
 * place and returns the items that have stock there. The functions at the end build the conditions
 * that these queries combine.
 */
import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import {
  allOf,
  columnsOf,
  getBooleanWhereClause,
  isOneOf,
  where,
  type SqlCondition,
  type SqlStatement,
} from '@/tools/database/sql';
import { hasCode } from '@/tools/database/text-search';
import type { FoundRows } from '@/tools/found-rows';
import { isNullOrEmpty, isNullOrUndefined, isTrue } from '@/tools/values';
import { ItemWarehouseEntity, STOCK_ROW, type StockItem } from '../model/item-warehouse.entity';
import { ItemEntity } from '../model/item.entity';

/** A stock list shows no more lines than this. */
const MAX_STOCK_LINES = 1000;

/** Two warehouses may use the same numbers. */
const LOCATION_OF_LINE = [
  'line.itemLocation',
  'itemLocation',
  'location',
  'location.itemLocationNo = line.locationNo AND location.warehouseGuid = line.guidForReferencedObject',
] as const;

const SEARCHED_COLUMNS = ['name', 'itemNo', 'guid', 'qrCode'];
/**
 * A stock search also looks at the supplier's item number, but not at the guid as the general
 * search does.
 */
const SEARCHED_STOCK_COLUMNS = ['name', 'itemNo', 'standardSupplierItemNo', 'qrCode'];

/** The item master with its stock lines, which come and go with their items. */
@Injectable({ providedIn: 'root' })
export class ItemDatabaseService extends BaseDatabaseEntity<ItemEntity> {
  readonly dbTableName = 'item';
  readonly newAble = ItemEntity;

  /**
   * A stock line has a deleted flag of its own, and that flag decides here, not the one of its
   * item.
   */
  override async cleanupDataMarkedForDeletion(): Promise<void> {
    const isDeleted = getBooleanWhereClause(true, 'deleted');
    await this.batch([
      { sql: `DELETE FROM itemWarehouse WHERE ${isDeleted}` },
      this.cleanupStatement(),
    ]);
  }

  override deleteAllStatements(): SqlStatement[] {
    return [{ sql: 'DELETE FROM itemWarehouse' }, ...super.deleteAllStatements()];
  }

  /**
   * The lines are chosen by their own unitGuid, so they need the unit as much as their items do.
   */
  override deleteForUnitStatements(unitGuid: string): SqlStatement[] {
    return [
      { sql: 'DELETE FROM itemWarehouse WHERE unitGuid = ?', rows: [[unitGuid]] },
      ...super.deleteForUnitStatements(unitGuid),
    ];
  }

  /**
   * Each line gets the guid of the item that holds it, written into the object passed in, so
   * callers need not set it. An item without a list adds no lines. Lines absent from a list stay
   * in the table, since nothing is deleted here.
   */
  override upsertStatements(items: readonly ItemEntity[]): SqlStatement[] {
    const lines = items.flatMap(({ guid, warehouses }) =>
      (warehouses ?? []).map((line) => Object.assign(line, { guidForMainObject: guid })),
    );
    return [this.upsertStatement(items), this.upsertStatement(lines, ItemWarehouseEntity)];
  }

  protected override selectHits(text: string, condition?: SqlCondition, isQr = false) {
    const matches = isQr ? hasItemCode(text) : this.hasText(SEARCHED_COLUMNS, text);
    return this.selectFullyPopulatedData(allOf(matches, condition)).orderBy('item.itemNo');
  }

  /** Tells of each item whether the job expects it and whether it belongs to the job's component. */
  async searchLikeForJob(
    text: string,
    condition: SqlCondition | undefined,
    isQr: boolean,
    jobGuid: string,
  ): Promise<FoundRows<ItemEntity>> {
    const found = await this.find(text, condition, isQr);
    // A scan returns its hits as they are, without the job's flags; for typed text they are added
    // when rows are converted.
    return isQr ? found : found.convert((items) => this.showPlans(items, jobGuid));
  }

  /** The stock lines of the items, each with its item and warehouse. */
  getItemWarehouses(itemGuids: readonly string[]): Promise<ItemWarehouseEntity[]> {
    // Left joins keep a line in the list even if its item or warehouse is not on the device.
    const isOfItems = isOneOf('line.guidForMainObject', itemGuids);
    return BaseDatabaseEntity.connection
      .getRepository(ItemWarehouseEntity)
      .createQueryBuilder('line')
      .leftJoinAndSelect('line.item', 'item')
      .leftJoinAndSelect('line.warehouse', 'warehouse')
      .where(isOfItems.sql, isOfItems.values)
      .orderBy('item.itemNo')
      .addOrderBy('warehouse.warehouseNo')
      .addOrderBy('line.locationNo')
      .getMany();
  }

  /**
   * The joins are all left joins, so an item without stock still comes back, and a line without a
   * known warehouse or location stays in its list.
   */
  async getItemWithWarehouses(guid: string): Promise<ItemEntity | undefined> {
    const item = await this.selectFullyPopulatedData(where('item.guid = :guid', { guid }))
      .leftJoinAndSelect('item.warehouses', 'line')
      .leftJoinAndSelect('line.warehouse', 'warehouse')
      .leftJoinAndMapOne(...LOCATION_OF_LINE)
      .getOne();
    return item ?? undefined;
  }

  /**
   * Items with their stock in a warehouse or at a location. Without a text that is the stock of this
   * very place; a search also looks at all places within it.
   */
  getItemsForWarehouse(
    warehouseGuid: string | null | undefined,
    locationNo: string | null | undefined,
    text?: string | null,
    isQr = false,
  ): Promise<StockItem[]> {
    // An empty text does more than drop the filter: without matches, isAtLocation also narrows the
    // stock from everything within the place to the place itself.
    const matches = isNullOrEmpty(text)
      ? undefined
      : isAmong(isQr ? hasItemCode(text) : this.hasText(SEARCHED_STOCK_COLUMNS, text));
    const condition = allOf(
      isNullOrEmpty(warehouseGuid)
        ? undefined
        : where('warehouse.guid = :warehouseGuid', { warehouseGuid }),
      isAtLocation(warehouseGuid, locationNo, !!matches),
      matches,
    );
    // The inner join drops items without a fitting line, and each item carries just the lines that
    // fit. The late select replaces what the joins have selected, so it must follow them. The
    // limit counts joined rows: an item with five lines uses five of the 1000, and the last item
    // may come with part of its lines.
    return this.selectFullyPopulatedData(condition)
      .innerJoin('item.warehouses', 'line')
      .leftJoin('line.warehouse', 'warehouse')
      .leftJoinAndMapOne(...LOCATION_OF_LINE)
      .select(columnsOf(STOCK_ROW))
      .orderBy('item.itemNo')
      .limit(MAX_STOCK_LINES)
      .getMany();
  }

  private async showPlans(items: readonly ItemEntity[], jobGuid: string) {
    const planned = await this.executeRawQuery(
      'SELECT itemGuid, componentItem, expectedItem FROM jobItem WHERE jobGuid = ?',
      [jobGuid],
    );
    // One query reads the whole plan of the job, and the map spares a query per item. If an item
    // is planned twice, the later row wins.
    const plans = new Map(planned.map((plan) => [plan['itemGuid'], plan]));
    for (const item of items) {
      const plan = plans.get(item.guid);
      // Without a plan the flags stay unset, which differs from a planned item whose flags are
      // false.
      if (!plan) continue;
      item.componentItem = isTrue(plan['componentItem']);
      item.expectedItem = isTrue(plan['expectedItem']);
    }
    return items;
  }
}

/**
 * A label holds the item's number or QR code, or "sp" followed by its guid or number, as in
 * "spseal-1" for SEAL-1.
 */
function hasItemCode(code: string): SqlCondition {
  return hasCode(code, ['item.itemNo', 'item.qrCode'], 'sp', ['item.guid', 'item.itemNo']);
}

/** SQLite would look at an item again for each place where it lies. */
function isAmong({ sql, values }: SqlCondition): SqlCondition {
  // Inside the brackets, item means the table of the inner SELECT, so the condition can be used
  // there unchanged.
  return where(`item.guid IN (SELECT item.guid FROM item WHERE ${sql})`, values);
}

/**
 * Without a location, a search is not narrowed, while a plain list shows just the loose stock.
 * With one, a plain list takes that exact number, and a search follows the tree down from it.
 */
function isAtLocation(
  warehouseGuid: string | null | undefined,
  locationNo: string | null | undefined,
  withinIt: boolean,
): SqlCondition | undefined {
  if (isNullOrUndefined(locationNo)) {
    return withinIt ? undefined : where('line.locationNo IS NULL');
  }
  if (!withinIt) return where('line.locationNo = :locationNo', { locationNo });
  // Both halves of the recursion need this filter, since numbers repeat between warehouses.
  // Without it, a search in deck A would also reach B, which lies under the engine's A.
  const inWarehouse = isNullOrEmpty(warehouseGuid)
    ? ''
    : ' AND place.warehouseGuid = :warehouseGuid';
  // Starts at the location and adds its children until no new number turns up: A, then A1, then
  // A1x. UNION drops numbers already found, so even locations that contain each other bring it to
  // an end. An unknown location starts with nothing and so matches no line.
  return where(
    `line.locationNo IN (
      WITH RECURSIVE within(no) AS (
        SELECT place.itemLocationNo FROM itemLocation place
          WHERE place.itemLocationNo = :locationNo${inWarehouse}
        UNION
        SELECT place.itemLocationNo FROM itemLocation place
          JOIN within ON place.parentLocationNo = within.no${inWarehouse}
      )
      SELECT no FROM within)`,
    isNullOrEmpty(warehouseGuid) ? { locationNo } : { locationNo, warehouseGuid },
  );
}
