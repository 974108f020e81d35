/*
 * Checks the item queries on a fresh test database with two warehouses, a small tree of locations
 * and two items, of which one has stock. The cases cover the stock of a place, searches by text
 * and code, the plans of a job, and what happens to stock lines when their unit's data is deleted.
 */
import { TestBed } from '@angular/core/testing';
import { WarehouseDatabaseService } from '@/job/warehouse/services/warehouse-database.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { ItemLocationEntity } from '@/stock/model/item-location.entity';
import { openTestDatabase } from '@/testing/test-database';
import { where } from '@/tools/database/sql';
import type { ItemEntity } from '../model/item.entity';
import { ItemDatabaseService } from './item-database.service';

let items: ItemDatabaseService;

/**
 * Without a location number the line stands for loose stock. It does not name its item, because
 * the upsert fills that in from the item that holds the line.
 */
const line = (guid: string, warehouse: string, locationNo?: string) => ({
  guid,
  unitGuid: 'unit',
  guidForReferencedObject: warehouse,
  locationNo,
  stock: 1.5,
});

beforeEach(async () => {
  await openTestDatabase();
  items = TestBed.inject(ItemDatabaseService);
  await TestBed.inject(WarehouseDatabaseService).updateOrInsertEntities([
    { guid: 'deck', warehouseNo: 'W1' },
    { guid: 'engine', warehouseNo: 'W2' },
  ]);
  // Both warehouses have a location A. In the deck it holds A1, which holds A1x; in the engine
  // warehouse it holds B.
  await BaseDatabaseEntity.connection.getRepository(ItemLocationEntity).insert([
    { guid: 'deck rack', itemLocationNo: 'A', warehouseGuid: 'deck' },
    { guid: 'deck shelf', itemLocationNo: 'A1', parentLocationNo: 'A', warehouseGuid: 'deck' },
    { guid: 'deck box', itemLocationNo: 'A1x', parentLocationNo: 'A1', warehouseGuid: 'deck' },
    { guid: 'engine rack', itemLocationNo: 'A', warehouseGuid: 'engine' },
    { guid: 'engine shelf', itemLocationNo: 'B', parentLocationNo: 'A', warehouseGuid: 'engine' },
  ]);
  // The line at B lies in the deck, where no location B exists; only the engine warehouse has one.
  // It shows whether the two trees are kept apart.
  await items.updateOrInsertEntities([
    { guid: 'SEAL-1', itemNo: 'S1', name: 'Seal 5" O-ring', unitGuid: 'unit', qrCode: 'Q7' },
    {
      guid: 'bolt',
      itemNo: 'B1',
      name: 'Bolt',
      unitGuid: 'unit',
      standardSupplierItemNo: 'ACME',
      warehouses: [
        line('bolt loose', 'deck'),
        line('bolt in rack', 'deck', 'A'),
        line('bolt in box', 'deck', 'A1x'),
        line('bolt at B', 'deck', 'B'),
        line('bolt in engine', 'engine', 'A'),
      ],
    },
  ] as ItemEntity[]);
});

afterEach(() => BaseDatabaseEntity.connection.destroy());

/**
 * Sorted here, because the stock query orders by item number and leaves the order of an item's
 * lines open.
 */
const linesOf = (found: ItemEntity[]) =>
  found.flatMap(({ warehouses }) => warehouses!.map(({ guid }) => guid)).sort();

describe('stock of a place', () => {
  // Null and an empty text both ask for the very place. The search in deck A goes from A to A1 to
  // A1x and so finds rack and box. It must not find the line at B: B lies under A in the engine
  // warehouse alone.
  it.each([
    ['a warehouse without its locations', 'deck', null, null, ['bolt loose']],
    ['a location without those within it', 'deck', 'A', '', ['bolt in rack']],
    ['a search through a warehouse', 'engine', null, 'acme', ['bolt in engine']],
    ['a search with all locations within', 'deck', 'A', 'bolt', ['bolt in box', 'bolt in rack']],
    ['a search at an unknown location', 'deck', 'Z', 'bolt', []],
  ])('%s', async (_name, warehouse, location, text, expected) => {
    expect(linesOf(await items.getItemsForWarehouse(warehouse, location, text))).toEqual(expected);
  });

  // A join by number alone could attach the deck's rack here, as it is called A too.
  it('names the location in the own warehouse', async () => {
    const [bolt] = await items.getItemsForWarehouse('engine', 'A');
    expect(bolt.warehouses).toMatchObject([
      { warehouse: { warehouseNo: 'W2' }, itemLocation: { guid: 'engine rack' } },
    ]);
  });
});

describe('search', () => {
  // The quotation mark in the first text must be searched like any other character. With no text,
  // B1 comes before S1, by item number. The bare prefix "sp" is no code.
  it.each([
    ['5" o', false, ['SEAL-1']],
    ['seal-1', false, ['SEAL-1']],
    ['', false, ['bolt', 'SEAL-1']],
    ['q7', true, ['SEAL-1']],
    ['spseal-1', true, ['SEAL-1']],
    ['SPseal-1', true, []],
    ['sp', true, []],
  ])('finds <%s> (scanned: %s)', async (text, isQr, expected) => {
    const ofUnit = where('item.unitGuid = :unitGuid', { unitGuid: 'unit' });
    const found = await items.searchLike(text, ofUnit, isQr);
    expect(found.map(({ guid }) => guid)).toEqual(expected);
  });

  // The plan row leaves componentItem unset, which reads as false. The seal has no plan row, so
  // its flags stay undefined instead.
  it('tells what the job plans', async () => {
    await items.executeRawQuery(
      `INSERT INTO jobItem (guid, jobGuid, itemGuid, expectedItem) VALUES ('1', 'job', 'bolt', 1)`,
    );
    const found = await items.searchLikeForJob('', undefined, false, 'job');
    const [bolt, seal] = await found.readAll();
    expect(bolt).toMatchObject({ expectedItem: true, componentItem: false });
    expect(seal.expectedItem).toBeUndefined();
  });
});

// SQLite sorts NULL first, so the loose stock leads its warehouse, followed by A, A1x and B; the
// engine's line comes last, as W2 follows W1.
it('lists the stock lines of items by warehouse and location', async () => {
  const lines = await items.getItemWarehouses(['bolt', 'SEAL-1']);
  expect(lines.map(({ guid }) => guid)).toEqual([
    'bolt loose',
    'bolt in rack',
    'bolt in box',
    'bolt at B',
    'bolt in engine',
  ]);
  expect(lines[0]).toMatchObject({ item: { itemNo: 'B1' }, warehouse: { warehouseNo: 'W1' } });
  // An item without stock is still found, with an empty list rather than none.
  expect((await items.getItemWithWarehouses('SEAL-1'))?.warehouses).toEqual([]);
});

it('removes stock lines with their items', async () => {
  await items.deleteAllDataForUnit('unit');
  expect(await items.executeRawQuery('SELECT guid FROM itemWarehouse')).toEqual([]);
  expect(await items.getCount()).toBe(0);
});
