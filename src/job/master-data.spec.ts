import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../sandbox/server.ts';
import { PLANT_NO, SHIP_NO, unitGuid } from '../../sandbox/data/accounts.ts';
import { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { ForDeviceRequest } from '@/shared/api/request/for-device-request';
import type { SearchDefinition } from '@/shared/api/search/search-definition';
import { LicenseApiService } from '@/shared/license/services/license-api.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { ComponentEntity } from './component/model/component.entity';
import { ComponentService } from './component/services/component.service';
import { ItemService } from './item/services/item.service';
import { JobGroupService } from './jobGroup/services/job-group.service';
import { JobTemplateService } from './jobTemplate/services/job-template.service';
import { WarehouseService } from './warehouse/services/warehouse.service';

let sandbox: Sandbox;
const everything = () => new ForDeviceRequest('device', true);

/** A device that works on the ship and has the plant's unit too. */
async function start(version: string) {
  sandbox = await startTestServer({ version });
  LicenseApiService.API_VERSION = version;
  const [{ login, password }] = sandbox.state.accounts;
  const logIn = TestBed.inject(AuthenticationService);
  for (const unitNo of [undefined, SHIP_NO, PLANT_NO]) {
    await logIn.authenticate(login, password, unitNo);
  }
  await TestBed.inject(UnitService).updateOrInsertEntities(
    [SHIP_NO, PLANT_NO].map((unitNo) =>
      Object.assign(new UnitEntity(), {
        guid: unitGuid(unitNo),
        unitNo,
        MarkedForSynchronization: unitNo === SHIP_NO,
      }),
    ),
  );
}

afterEach(async () => {
  LicenseApiService.API_VERSION = undefined;
  await stopTestServer(sandbox);
});

const searchSent = (path: string) => sandbox.requests.to(path)[0].body as SearchDefinition;

it.each([
  {
    version: '5.15.9',
    component: 'ComponentNameStructure',
    item: 'measureUnitName',
    jobGroup: 'Name',
  },
  { version: '5.15.11', component: 'DocumentGroupNo', item: 'measureUnitName', jobGroup: 'Name' },
  {
    version: '5.15.18',
    component: 'ComponentTypeNo',
    item: 'measureUnitName',
    jobGroup: 'RequireRemark',
  },
  {
    version: '5.15.23',
    component: 'GPSLongitude',
    item: 'trackedItem',
    jobGroup: 'DoNotShowInApp',
  },
  {
    version: '5.15.32',
    component: 'latestHistoryGuid',
    item: 'qrCode',
    jobGroup: 'DoNotShowInApp',
  },
  {
    version: '5.16.0',
    component: 'latestHistoryGuid',
    item: 'qrCode',
    jobGroup: 'ItemUsageMandatoryOnJobHistory',
  },
])('asks a server of $version for the columns that it has', async ({ version, ...last }) => {
  await start(version);
  await TestBed.inject(ComponentService).searchAndConfirmForUnit(everything());
  await TestBed.inject(ItemService).searchAndConfirmForUnit(everything(), true);
  await TestBed.inject(JobGroupService).searchAndConfirmForUnit(everything());
  const jobGroups = searchSent('JobGroups/search');
  expect({
    component: searchSent('Components/search').columns.at(-1),
    item: searchSent('Items/search').columns.at(-1),
    jobGroup: jobGroups.columns.at(-1),
  }).toEqual(last);
  expect(jobGroups.criteria).toHaveLength(jobGroups.columns.includes('DoNotShowInApp') ? 1 : 0);
});

it("stores the selected unit's items with their stock, and the warehouses of all units", async () => {
  await start('5.15.32');
  const items = TestBed.inject(ItemService);
  const warehouses = TestBed.inject(WarehouseService);
  await items.searchAndConfirmForUnit(everything(), true);
  await warehouses.searchAcrossUnitsAndConfirm(everything());

  const stored = await items.getAll();
  expect(stored.length).toBeGreaterThan(0);
  expect(new Set(stored.map((item) => item.unitGuid))).toEqual(new Set([unitGuid(SHIP_NO)]));
  expect(stored.some((item) => item.warehouses?.some((line) => line.warehouse))).toBe(true);
  const units = new Set((await warehouses.getAll()).map((warehouse) => warehouse.unitGuid));
  expect(units).toEqual(new Set([unitGuid(SHIP_NO), unitGuid(PLANT_NO)]));
  const shown = await warehouses.getStockWarehouses();
  expect(new Set(shown.map((warehouse) => warehouse.unitGuid))).toEqual(
    new Set([unitGuid(SHIP_NO)]),
  );
});

it('stores job templates with what ties them to job groups', async () => {
  await start('5.15.32');
  const templates = TestBed.inject(JobTemplateService);
  await templates.searchAndConfirmForUnit(everything(), true);
  expect((await templates.getAll()).some((template) => template.jobGroups?.length)).toBe(true);
});

it("sends a component's new coordinates to the unit that it belongs to", async () => {
  await start('5.15.32');
  const known = sandbox.state.components.find((each) => each.unitGuid === unitGuid(PLANT_NO))!;
  const changeLog = TestBed.inject(ChangeLogService);
  const change = changeLog.createChangeLog(known.guid, 'Job', 'ComponentGPSCoordinate', 'job');
  await changeLog.updateOrInsertEntity(Object.assign(new ChangeLogEntity(), change));
  const moved = { guid: known.guid, unitGuid: known.unitGuid, componentNo: known.componentNo };

  await TestBed.inject(ComponentService).updateGpsComponent(
    Object.assign(new ComponentEntity(), moved, { gpsLatitude: 55.1, gpsLongitude: 8.2 }),
  );

  expect(sandbox.state.components.get(known.guid)).toEqual({
    ...known,
    gpsLatitude: 55.1,
    gpsLongitude: 8.2,
  });
  expect(await changeLog.hasPendingChanges()).toBe(false);
});

it('asks no right of who makes a job on a component that stays where it is', async () => {
  await start('5.15.32');
  const there = sandbox.state.components.find(({ gpsLatitude }) => !!gpsLatitude)!;
  sandbox.state.accounts[0].rights = ['Component', 'Job_CreateRunOnceJob'];
  const { guid, unitGuid: unit, componentNo, gpsLatitude, gpsLongitude } = there;
  const position = { guid, unitGuid: unit, componentNo, gpsLatitude, gpsLongitude };
  const changeLog = TestBed.inject(ChangeLogService);
  await changeLog.updateOrInsertEntity(
    changeLog.createChangeLog(guid, 'Job', 'ComponentGPSCoordinate', 'job'),
  );
  await TestBed.inject(ComponentService).updateGpsComponent(
    Object.assign(new ComponentEntity(), position),
  );
  expect(await changeLog.hasPendingChanges()).toBe(false);
});

it('moves a component as the server holds it now, and keeps what the server answers', async () => {
  await start('5.15.32');
  const components = TestBed.inject(ComponentService);
  await components.searchAndConfirmForUnit(everything());
  const find = (componentNo: string) =>
    sandbox.state.components.find(
      (each) => each.componentNo === componentNo && each.unitGuid === unitGuid(SHIP_NO),
    )!;
  const [pump, firePump] = [find('301.01'), find('403.01')];
  const [stored, parent] = await Promise.all(
    [pump, firePump].map(({ guid }) => components.getByGuid(guid)),
  );
  // Somebody in the office has corrected it since the last run.
  sandbox.state.components.put({ ...pump, name: 'Cargo pump P1' });

  await components.moveComponent(stored!, parent);
  expect(find('301.01').name).toBe('Cargo pump P1');
  const structure = `${firePump.componentNameStructure}/Cargo pump P1`;
  expect(await components.getByGuid(pump.guid)).toMatchObject({
    componentNameStructure: structure,
  });
  await expect(components.moveComponent(stored!, stored)).rejects.toThrow(
    'A component cannot lie beneath itself.',
  );
  expect(await components.getByGuid(pump.guid)).toMatchObject({
    componentNameStructure: structure,
  });
});
