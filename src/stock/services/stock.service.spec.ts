import { TestBed } from '@angular/core/testing';
import type { ItemEntity } from '@/job/item/model/item.entity';
import { ItemService } from '@/job/item/services/item.service';
import { WarehouseService } from '@/job/warehouse/services/warehouse.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { createTestApp } from '@/testing/test-app';
import type { StockListObject } from '../model/stock-list-object';
import { ItemLocationService } from './item-location.service';
import { StockService } from './stock.service';

const NO_GUID = '00000000-0000-0000-0000-000000000000';

let stock: StockService;

const show = (rows: readonly StockListObject[]) =>
  rows.map((row) => (row.isItem ? `${row.objectNo} ${row.stock()}` : row.objectNo));

/** The content of the places that the user opens one after the other. */
const open = async (numbers: string[], text: string | null = null, isQr = false) => {
  let rows = await stock.getRootLevelStockListObject(null);
  let place!: StockListObject;
  for (const number of numbers) {
    place = rows.find(({ objectNo }) => objectNo === number)!;
    rows = await stock.getItemLocationAndItemsForStockListObject(place, null);
  }
  return text === null ? rows : stock.getItemLocationAndItemsForStockListObject(place, text, isQr);
};

beforeEach(async () => {
  await createTestApp();
  stock = TestBed.inject(StockService);
  await TestBed.inject(UnitService).updateOrInsertEntity(
    Object.assign(new UnitEntity(), { guid: 'ship', MarkedForSynchronization: true }),
  );
  await TestBed.inject(WarehouseService).updateOrInsertEntities([
    { guid: 'engine', unitGuid: 'ship', warehouseNo: 'ES', name: 'Engine store' },
    { guid: 'deck', unitGuid: 'ship', warehouseNo: 'DS', name: 'Deck store' },
    { guid: 'quay', unitGuid: 'plant', warehouseNo: 'Q' },
  ]);
  const location = (
    guid: string,
    warehouseGuid: string,
    no: string,
    parentLocationGuid?: string,
  ) => ({
    guid,
    warehouseGuid,
    itemLocationNo: no,
    name: `Place ${no}`,
    parentLocationGuid,
    parentLocationNo: parentLocationGuid && 'A',
  });
  await TestBed.inject(ItemLocationService).updateOrInsertEntities([
    location('RACK', 'engine', 'A', NO_GUID),
    location('shelf', 'engine', 'A1', 'RACK'),
    location('box', 'engine', 'A1x', 'shelf'),
    location('engine floor', 'engine', 'FLOOR'),
    location('deck floor', 'deck', 'FLOOR'),
  ]);
  const line = (guid: string, warehouse: string, quantity: number, locationNo?: string) => ({
    guid,
    unitGuid: 'ship',
    guidForReferencedObject: warehouse,
    stock: quantity,
    locationNo,
  });
  const items = [
    {
      guid: 'rope',
      itemNo: 'R1',
      name: 'Rope',
      unitGuid: 'ship',
      warehouses: [
        line('1', 'engine', 1),
        line('2', 'engine', 2, 'FLOOR'),
        line('3', 'deck', 3, 'FLOOR'),
        line('4', 'engine', 4, 'A1'),
      ],
    },
    { guid: 'seal', itemNo: 'S1', name: 'Seal', unitGuid: 'ship', trackedItem: true },
  ];
  await TestBed.inject(ItemService).updateOrInsertEntities(items as ItemEntity[]);
});

afterEach(() => BaseDatabaseEntity.connection.destroy());

describe('the stock of the unit', () => {
  it.each([
    ['a warehouse', ['ES'], ['A', 'FLOOR', 'R1 1']],
    ['a location', ['ES', 'A'], ['A1']],
    ['a location within it', ['ES', 'A', 'A1'], ['A1x', 'R1 4']],
    ['a location whose number another warehouse uses, too', ['DS', 'FLOOR'], ['R1 3']],
  ])('shows what lies directly in %s', async (_name, places, expected) => {
    expect(show(await open(places))).toEqual(expected);
  });

  it.each([
    ['everywhere in a warehouse', ['ES'], 'a1 place', false, ['A1', 'A1x']],
    ['everywhere in a location', ['ES', 'A'], 'a1x', false, ['A1x']],
    ['items as well', ['ES'], 'rope', false, ['R1 1', 'R1 2', 'R1 4']],
    ['a scanned label', ['ES', 'A'], 'loBOX', true, ['A1x']],
    ['no label of another place', ['DS'], 'loBOX', true, []],
    ['no typed label', ['ES'], 'lobox', false, []],
  ])('finds %s', async (_name, places, text, isQr, expected) => {
    expect(show(await open(places, text, isQr))).toEqual(expected);
  });

  it('finds from the top what lies in any warehouse, and tells in which', async () => {
    expect(show(await stock.getRootLevelStockListObject(null))).toEqual(['DS', 'ES']);
    expect(show(await stock.getRootLevelStockListObject('store'))).toEqual(['DS', 'ES']);
    const floors = await stock.getRootLevelStockListObject('floor');
    expect(floors.map(({ warehouseGuid }) => warehouseGuid).sort()).toEqual(['deck', 'engine']);
    expect(floors[0].parentStockListObject).toMatchObject({ searchValue: 'floor' });
  });
});

it('keeps locations at hand, once each, with the items that a search finds there', async () => {
  expect(await stock.getFavoriteStockListObject('rope')).toEqual([]);
  for (const guid of ['shelf', 'deck floor', 'shelf', 'gone']) {
    await stock.setFavoriteOnItemLocation(guid);
  }
  expect(show(await stock.getFavoriteStockListObject(null))).toEqual(['A1', 'FLOOR']);
  expect(show(await stock.getFavoriteStockListObject('rope'))).toEqual(['R1 4', 'R1 3']);
  expect(show(await stock.getFavoriteStockListObject('loshelf', true))).toEqual(['A1']);
  await stock.unsetFavoriteOnItemLocation('shelf');
  expect(show(await stock.getFavoriteStockListObject(null))).toEqual(['FLOOR']);
});

it('knows the place of an item when the app has started anew', async () => {
  expect((await stock.selectItem('rope', 'engine', 'engine floor'))?.stock()).toBe(2);
  expect((await stock.selectItem('rope', 'engine', null))?.stock()).toBe(1);
  expect(await stock.selectItem('rope', 'engine', 'gone')).toBeUndefined();
});

it('leaves items alone of which the server counts each piece', async () => {
  const items = await TestBed.inject(ItemService).getAll();
  expect(items.filter((item) => stock.canAdjustStock(item)).map(({ guid }) => guid)).toEqual([
    'rope',
  ]);
  expect(stock.canAdjustStock(undefined)).toBe(false);
});
