import { TestBed } from '@angular/core/testing';
import type { Fault } from '../../../../sandbox/faults.ts';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { field } from '../../../../sandbox/values.ts';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { SynchronizationType } from '@/shared/model/types';
import { UnitService } from '@/shared/unit/services/unit.service';
import { StockMovementService } from '@/stock/services/stock-movement.service';
import { setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { adjustStock, findItem, moveStock } from '@/testing/test-stock';

const ROPE = '7-10/02';
const SHIP = 'M/T 07';
const PLANT = 'P-12';
const PLANT_NAME = 'Esbjerg Heat and Power';

describe('stock in a run', () => {
  let sandbox: Sandbox;

  /** On the device, by place. */
  const stockOf = async (text: string) =>
    Object.fromEntries(
      (await findItem(text)).warehouses!.map(({ warehouse, locationNo, stock }) => [
        [warehouse?.warehouseNo, locationNo].filter(Boolean).join('/'),
        stock,
      ]),
    );
  const pending = async () =>
    (await TestBed.inject(ChangeLogService).getPendingChanges()).map(
      ({ displayName, changeType, changeValue, hasSyncErrors }) =>
        `${changeType} ${changeValue} of ${displayName}${hasSyncErrors ? ' refused' : ''}`,
    );
  const select = async (unitNo: string) => {
    const units = TestBed.inject(UnitService);
    await units.newUpdateUnitsForSynchronization(
      (await units.getUnits()).map((each) =>
        Object.assign(each, { MarkedForSynchronization: each.unitNo === unitNo }),
      ),
    );
  };
  const sent = () =>
    sandbox.requests
      .all()
      .filter(({ path }) => /^Items.*(stock|Movement)$/.test(path))
      .map(({ path, unitNo }) => `${path} ${unitNo}`);

  beforeEach(async () => {
    sandbox = await startTestServer();
    await setUpPhone();
  });

  afterEach(() => stopTestServer(sandbox));

  it('is the same on both sides after adjustments and movements, each taken once', async () => {
    expect(await stockOf(ROPE)).toEqual({ DS: 120, 'DS/FLOOR': 60, 'ES/FLOOR': 30 });
    await adjustStock(ROPE, 'ES/FLOOR', { quantity: 2.5 });
    await adjustStock(ROPE, 'DS/FLOOR', { quantity: 50, stockAdjustmentType: 'StockTake' });
    await adjustStock(ROPE, 'DS/FLOOR', { quantity: 7, stockAdjustmentType: 'WriteUpStock' });
    await moveStock(ROPE, PLANT_NAME, 'V4', 3);
    const found = { DS: 120, 'DS/FLOOR': 54, 'ES/FLOOR': 27.5 };
    expect(await stockOf(ROPE)).toEqual(found);
    expect((await pending()).reverse()).toEqual([
      `WriteStockDown 2.5 of ${ROPE} - Wire rope 16 mm`,
      `StockTake 50 of ${ROPE} - Wire rope 16 mm`,
      `WriteStockUp 7 of ${ROPE} - Wire rope 16 mm`,
      `StockMovement 3 of ${ROPE}`,
    ]);

    // Another unit is selected by now, and an answer is lost.
    await select(PLANT);
    sandbox.faults.add({ action: 'cut', path: 'Items/*/adjuststock', nth: 2 });
    await expect(synchronize(SynchronizationType.Submit)).rejects.toBeDefined();
    await synchronize(SynchronizationType.Submit);
    expect(await pending()).toEqual([]);
    expect(sent()).toEqual([
      ...Array<string>(4).fill(`Items/7-10%2F02/adjuststock ${SHIP}`),
      `Items/appSubmitStockMovement ${SHIP}`,
    ]);
    const plant = sandbox.state.units.find(({ unitNo }) => unitNo === PLANT)!;
    const atPlant = sandbox.state.items.find(
      ({ itemNo, unitGuid }) => itemNo === ROPE && unitGuid === plant.guid,
    );
    expect(atPlant?.warehouses.map(({ stock }) => stock)).toEqual([3]);

    await select(SHIP);
    await synchronize();
    expect(await stockOf(ROPE)).toEqual(found);
  });

  /** On the floor of the deck store, where 60 lie. */
  const workAmongCounts = async () => {
    await moveStock(ROPE, PLANT_NAME, 'V4', 3);
    await adjustStock(ROPE, 'DS/FLOOR', { quantity: 50, stockAdjustmentType: 'StockTake' });
    await adjustStock('Zinc anode', 'ES', { quantity: 5 });
    await adjustStock(ROPE, 'DS/FLOOR', { quantity: 1 });
    await moveStock(ROPE, PLANT_NAME, 'V4', 4);
  };
  const adjustment = { path: 'Items/*/adjuststock' };
  const movement = { path: 'Items/appSubmitStockMovement' };
  const refused = { action: 'status', status: 400 } as const;

  it.each<[string, Fault?]>([
    ['all goes well'],
    ['the answer to the count is lost', { action: 'cut', ...adjustment, nth: 1 }],
    ['the connection breaks after it', { action: 'refuse', ...adjustment, nth: 2 }],
    ['the answer to a movement is lost', { action: 'cut', ...movement, nth: 1 }],
    ['the count is refused', { ...refused, ...adjustment, nth: 1 }],
    ['the first movement is refused', { ...refused, ...movement, nth: 1 }],
    ['the last movement is refused', { ...refused, ...movement, nth: 2 }],
  ])('is in the office as it was counted among movements, also when %s', async (_, fault) => {
    await workAmongCounts();
    if (fault) sandbox.faults.add(fault);
    for (const _ of [1, 2]) await synchronize(SynchronizationType.Submit).catch(() => undefined);
    expect(await pending()).toEqual([]);
    const { warehouses } = sandbox.state.items.get((await findItem(ROPE)).guid)!;
    expect(warehouses.map(({ stock }) => stock)).toContain(45);
  });

  it('counts what waits to be sent also when the office tells of the item again', async () => {
    await moveStock(ROPE, PLANT_NAME, 'V4', 3);
    await adjustStock(ROPE, 'DS/FLOOR', { quantity: 20, stockAdjustmentType: 'StockTake' });
    await adjustStock(ROPE, 'DS/FLOOR', { quantity: 1 });
    const found = await stockOf(ROPE);
    const { guid } = await findItem(ROPE);
    sandbox.faults.add({ ...refused, ...movement });
    sandbox.state.items.change(guid, { name: 'Steel rope' });
    await synchronize();
    expect(await findItem(ROPE)).toMatchObject({ name: 'Steel rope' });
    expect(await stockOf(ROPE)).toEqual({ ...found, 'DS/FLOOR': 19 });
    await synchronize();
    expect(await stockOf(ROPE)).toEqual(found);
  });

  it.each([
    ['', () => undefined],
    [
      ', after another change was given up',
      () => TestBed.inject(ChangeLogService).createChangeRequestObject('component'),
    ],
  ])(
    'is right again when the office had taken what it answered with an error%s',
    async (_, before) => {
      await before();
      await adjustStock('Zinc anode', 'ES', { quantity: 5 });
      sandbox.faults.add({
        action: 'status',
        status: 500,
        taken: true,
        path: 'Items/*/adjuststock',
      });
      for (const _ of [1, 2]) await synchronize();
      expect(await pending()).toEqual([]);
      expect(await stockOf('Zinc anode')).toEqual({ ES: 15 });
    },
  );

  it('is right again when the office had taken what it refuses afterwards', async () => {
    await adjustStock('Zinc anode', 'ES', { quantity: 5 });
    sandbox.faults.add({ ...adjustment, action: 'status', status: 500, taken: true });
    await synchronize();
    sandbox.faults.add({ ...adjustment, action: 'status', status: 400 });
    for (const _ of [1, 2, 3]) await synchronize();
    expect(await pending()).toEqual([]);
    expect(await stockOf('Zinc anode')).toEqual({ ES: 15 });
  });

  it.each<[string, Fault, number]>([
    ['no answer came', { action: 'cut' }, 0],
    ['an error came', { action: 'status', status: 500, taken: true }, 1],
  ])(
    'is fetched anew no more than needed from an office that can only tell everything, when %s',
    async (_, fault, times) => {
      sandbox.state.settings.version = '5.15.31';
      await synchronize();
      await adjustStock('Zinc anode', 'ES', { quantity: 5 });
      sandbox.faults.add({ ...fault, ...adjustment });
      sandbox.requests.clear();
      for (const _ of [1, 2, 3]) await synchronize().catch(() => undefined);
      expect(await stockOf('Zinc anode')).toEqual({ ES: 15 });
      const full = sandbox.requests
        .to('Items/search')
        .filter(({ body }) => field(field(body, 'forDeviceRequest'), 'fullSynchronization'));
      expect(full).toHaveLength(times);
    },
  );

  it.each<[string, Fault, boolean]>([
    ['was refused', { action: 'status', status: 400 }, false],
    ['was answered with an error', { action: 'status', status: 500 }, true],
    ['got no answer', { action: 'cut' }, true],
  ])(
    'is asked for in the office before a change is given up that %s',
    async (_, fault, isAsked) => {
      await adjustStock('Zinc anode', 'ES', { quantity: 5 });
      sandbox.faults.add({ ...fault, ...adjustment });
      await synchronize(SynchronizationType.Submit).catch(() => undefined);
      const changes = TestBed.inject(ChangesService);
      const [{ changeObject, maySendAgain }] = await changes.getUnsyncedChanges();
      expect(await changes.mayBeInOffice(changeObject!)).toBe(isAsked);
      // Each run sends it anyway.
      expect(maySendAgain).toBe(false);
    },
  );

  it('comes back as the server has it when a refused adjustment is given up', async () => {
    await adjustStock('Zinc anode', 'ES', { quantity: 5 });
    await adjustStock('Zinc anode', 'ES', { quantity: 1 });
    sandbox.faults.add({ action: 'status', status: 400, path: 'Items/*/adjuststock' });
    await synchronize(SynchronizationType.Submit);
    expect(await pending()).toEqual([
      'WriteStockDown 1 of 8-05/01 - Zinc anode refused',
      'WriteStockDown 5 of 8-05/01 - Zinc anode refused',
    ]);
    const changes = TestBed.inject(ChangesService);
    const [, refused] = await changes.getUnsyncedChanges();
    await changes.discard(refused.changeObject!);
    await synchronize();
    expect(await stockOf('Zinc anode')).toEqual({ ES: 19 });
  });

  it('changes at no other unit when the office has deleted the item meanwhile', async () => {
    await adjustStock(ROPE, 'ES/FLOOR', { quantity: 5 });
    sandbox.state.items.remove((await findItem(ROPE)).guid);
    await synchronize();
    await select(PLANT);
    await synchronize();
    expect(await pending()).toEqual([`WriteStockDown 5 of ${ROPE} - Wire rope 16 mm refused`]);
    expect(sent()).toEqual(Array(2).fill(`Items/7-10%2F02/adjuststock ${SHIP}`));
  });

  it('is moved by its own unit, also when the user has selected another one', async () => {
    await select(PLANT);
    await moveStock(ROPE, PLANT_NAME, 'V4', 3);
    await synchronize();
    expect(await pending()).toEqual([]);
    expect(sent()).toEqual([`Items/appSubmitStockMovement ${SHIP}`]);
  });

  it('is not moved from a place where the item does not lie', async () => {
    const movements = TestBed.inject(StockMovementService);
    const { guid, warehouses } = await findItem(ROPE);
    const [{ guidForReferencedObject: warehouseGuid }] = warehouses!;
    expect(await movements.initializeData(guid, warehouseGuid!, 'gone')).toBeUndefined();
    expect(await movements.initializeData(guid, warehouseGuid!, null)).toMatchObject({
      itemWarehouse: { locationNo: null },
    });
  });
});
