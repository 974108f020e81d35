import { TestBed } from '@angular/core/testing';
import { lastValueFrom, tap } from 'rxjs';
import type { Fault } from '../../../../sandbox/faults.ts';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { field } from '../../../../sandbox/values.ts';
import { JobHistoryPictureEntity } from '@/job/JobHistory/model/job-history-picture.entity';
import { JobHistoryPictureService } from '@/job/JobHistory/services/job-history-picture.service';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { WarehouseService } from '@/job/warehouse/services/warehouse.service';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { FileError, FileService } from '@/shared/document/services/file.service';
import { SynchronizationType } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { DataRemovalService } from '@/shared/services/data-removal.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { selectUnit, sendRealFiles } from '@/testing/test-phone';
import { startTestServer, stopTestServer, storeConnection } from '@/testing/test-server';
import { isVersionAtLeast } from '@/tools/versions';
import { updateMarks } from './connection-synchronization.service';
import { type RunPhase, SynchronizationService } from './synchronization.service';

const { PrintForm, RetrieveUnits, Submit, Synchronize, TestConnection } = SynchronizationType;

const connectionSteps = [
  ['Testing Connection'],
  ['Validating Version', '5.15.27'],
  ['Validating KOLVANE installation'],
  ['User Information'],
];
const submitSteps = [
  ['Submitting Forms Signature'],
  ['Submitting Forms Photos'],
  ['Submitting Forms'],
  ['Submitting Job Pictures'],
  ['Creating Jobs'],
  ['Submit Components'],
  ['Submitting Job Histories Pictures'],
  ['Sending Jobs'],
  ['Sending Measurements', '5.15.11'],
  ['Sending Counters', '5.15.12'],
  ['Sending Stock adjustments', '5.15.23'],
  ['Sending Stock movements', '5.15.23'],
];
const authentication = ['Authenticating Units'];
const allSteps = [
  ...connectionSteps,
  ['Retrieving Units'],
  ['Validating Unit selection'],
  authentication,
  ...submitSteps,
  ['Retrieving Options'],
  ['Retrieving Users'],
  ['Clearing Ios Data sync', '5.15.32'],
  ['Retrieving Item locations', '5.15.23'],
  ['Retrieving Activity Groups'],
  ['Retrieving Form Templates'],
  ['Retrieving KOLVANE Forms'],
  ['Retrieving Resources'],
  ['Retrieving Job Groups'],
  ['Retrieving Job Groups', '5.15.11'],
  ['Retrieving Components'],
  ['Retrieving Job Lists'],
  ['Retrieving Job Templates', '5.15.18'],
  ['Deleting cached MS Documents', '5.15.24'],
  ['Retrieving Map Template', '5.15.24.2'],
  ['Retrieving Measurements', '5.15.11'],
  ['Retrieving Counter Types', '5.15.12'],
  ['Retrieving Counters', '5.15.12'],
  ['Retrieving Warehouses'],
  ['Retrieving Items'],
  ['Finalizing synchronization'],
];
const titlesFor = (version: string, steps = allSteps) =>
  steps.filter(([, since]) => !since || isVersionAtLeast(version, since)).map(([title]) => title);

describe('SynchronizationService', () => {
  let sandbox: Sandbox;
  let titles: string[];
  let storage: LocalStorageService;

  const follow = ({ syncTask }: RunPhase) =>
    lastValueFrom(syncTask.pipe(tap((result) => result.isRunning && titles.push(result.title))), {
      defaultValue: undefined,
    });

  /** Titles of the steps that were begun; fails like the run. */
  const run = async (type: SynchronizationType) => {
    titles = [];
    const service = TestBed.inject(SynchronizationService);
    await follow(await service.baseSync());
    await follow(await service.synchronize(type));
    return titles;
  };
  const countRows = async (table: string) =>
    (await BaseDatabaseEntity.connection.query(`SELECT count(*) AS rows FROM "${table}"`))[0].rows;
  const foreignKeysChecked = async () =>
    (await BaseDatabaseEntity.connection.query('PRAGMA foreign_keys'))[0].foreign_keys === 1;

  /** The installation is known and the first unit chosen, as after the first-run guide. */
  const connect = async (version: string) => {
    sandbox.state.settings.version = version;
    await run(RetrieveUnits);
    const units = TestBed.inject(UnitService);
    const [unit] = await units.getUnits();
    await units.newUpdateUnitsForSynchronization([
      Object.assign(unit, { MarkedForSynchronization: true }),
    ]);
  };

  beforeEach(async () => {
    sandbox = await startTestServer();
    storage = TestBed.inject(LocalStorageService);
    await storage.initialize();
    await storage.setFullSyncNextTime(true);
    PelmoraApiService.customHeader = { clientVersion: '5.15.38' };
  });

  afterEach(() => {
    PelmoraApiService.customHeader = undefined;
    vi.unstubAllGlobals();
    return stopTestServer(sandbox);
  });

  it.each(['5.15.10', '5.15.22', '5.15.26', '5.15.29', '5.15.32'])(
    'takes the steps for a server of version %s and stores what it sends',
    async (version) => {
      await connect(version);
      expect(await run(Synchronize)).toEqual(titlesFor(version));
      for (const table of [
        'options',
        'user',
        'component',
        'job',
        'jobHistory',
        'item',
        'itemWarehouse',
      ]) {
        expect(await countRows(table), table).toBeGreaterThan(0);
      }
      expect(await storage.getFullSyncNextTime()).toBe(false);
      expect(await foreignKeysChecked()).toBe(true);
    },
  );

  it.each([
    { type: TestConnection, name: 'TestConnection', steps: connectionSteps },
    { type: RetrieveUnits, name: 'RetrieveUnits', steps: allSteps.slice(0, 5) },
    { type: Submit, name: 'Submit', steps: [...connectionSteps, authentication, ...submitSteps] },
    {
      type: PrintForm,
      name: 'PrintForm',
      steps: [...connectionSteps, authentication, ...submitSteps],
    },
  ])(
    'takes the steps of a run of type $name and keeps a due full synchronization',
    async ({ type, steps }) => {
      await connect('5.15.32');
      expect(await run(type)).toEqual(titlesFor('5.15.32', steps));
      expect(await storage.getFullSyncNextTime()).toBe(true);
    },
  );

  it('logs in to print a form only when a token is missing', async () => {
    await connect('5.15.32');
    await run(Submit);
    expect(await run(PrintForm)).toEqual(
      titlesFor('5.15.32', [...connectionSteps, ...submitSteps]),
    );
  });

  it('leaves out what the user has no right to', async () => {
    const [{ login, password }] = sandbox.state.accounts.slice(1);
    await storeConnection({ login, password });
    await connect('5.15.32');
    const hidden = [
      'Retrieving Item locations',
      'Retrieving Resources',
      'Retrieving Measurements',
      'Retrieving Counter Types',
      'Retrieving Counters',
      'Retrieving Warehouses',
      'Retrieving Items',
    ];
    // The job groups are hidden, too; the expected faults, which share their title, stay.
    expect(await run(Synchronize)).toEqual(
      titlesFor('5.15.32').filter(
        (title, index, all) => !hidden.includes(title) && title !== all[index + 1],
      ),
    );
  });

  it('ends with the first failing step; the next run does what is still due', async () => {
    await connect('5.15.32');
    await run(Synchronize);
    await storage.setFullSyncNextTime(true);
    const jobs = await countRows('job');

    sandbox.faults.add({ action: 'status', status: 200, body: {}, path: 'Jobs/appRequest' });
    await expect(run(Synchronize)).rejects.toMatchObject({
      title: 'Retrieving Job Lists',
      message: 'Server error',
    });
    expect(titles.at(-1)).toBe('Retrieving Job Lists');
    expect(await countRows('job')).toBe(jobs);
    expect(await storage.getFullSyncNextTime()).toBe(true);
    expect(await foreignKeysChecked()).toBe(true);

    await run(Synchronize);
    expect(await storage.getFullSyncNextTime()).toBe(false);
  });

  it('fetches everything anew when the server has another version, until that has come', async () => {
    await connect('5.15.29');
    await run(Synchronize);
    sandbox.state.settings.version = '5.15.32';
    sandbox.faults.add({ action: 'refuse', path: 'Components/search' });
    await expect(run(Synchronize)).rejects.toHaveProperty('title', 'Retrieving Components');
    expect(titles).toContain('Clearing Ios Data sync');
    sandbox.requests.clear();
    expect(await run(Synchronize)).toEqual(titlesFor('5.15.32'));
    await run(Synchronize);
    expect(sandbox.requests.to('Components/search').map(({ body }) => body)).toMatchObject([
      { forDeviceRequest: { fullSynchronization: true } },
      { forDeviceRequest: { fullSynchronization: false } },
    ]);
  });

  it('fetches every unit anew, each when it is selected, until that has come', async () => {
    const [former, other] = sandbox.state.accounts[0].unitNos;
    await connect('5.15.32');
    const isFull = async (unitNo: string) => {
      await selectUnit(unitNo);
      sandbox.requests.clear();
      await run(Synchronize).catch(() => undefined);
      const [{ body }] = sandbox.requests.to('Components/search');
      return field(field(body, 'forDeviceRequest'), 'fullSynchronization');
    };
    await isFull(former);
    await isFull(other);
    expect([await isFull(former), await isFull(other)]).toEqual([false, false]);

    await storage.setFullSyncNextTime(true);
    expect([await isFull(other), await isFull(other)]).toEqual([true, false]);
    sandbox.faults.add({ action: 'status', status: 500, path: 'Components/search' });
    expect([await isFull(former), await isFull(former)]).toEqual([true, true]);
    expect([await isFull(former), await isFull(other)]).toEqual([false, false]);
  });

  it('fetches everything anew also for whoever may read more than the last one', async () => {
    await connect('5.15.32');
    await run(Synchronize);
    const counters = await countRows('counter');
    const { rights } = sandbox.state.accounts[0];
    const all = rights.splice(rights.indexOf('Counter'), 1);
    await TestBed.inject(DataRemovalService).emptyDevice();
    await connect('5.15.32');
    await run(Synchronize);
    expect(await countRows('counter')).toBe(0);
    rights.push(...all);
    await run(Synchronize);
    expect(await countRows('counter')).toBe(counters);
    rights.pop();
    sandbox.requests.clear();
    await run(Synchronize);
    expect(sandbox.requests.to('Components/search')).toMatchObject([
      { body: { forDeviceRequest: { fullSynchronization: false } } },
    ]);
  });

  it('fetches the warehouses of a unit that the user has got since', async () => {
    const { unitNos } = sandbox.state.accounts[0];
    const later = unitNos.splice(1);
    await connect('5.15.32');
    await run(Synchronize);
    unitNos.push(...later);
    await run(Synchronize);
    const warehouses = await TestBed.inject(WarehouseService).getAll();
    expect(new Set(warehouses.map(({ unitGuid }) => unitGuid)).size).toBe(unitNos.length);
  });

  it('keeps colleagues of whom there is no news', async () => {
    await connect('5.15.32');
    await run(Synchronize);
    const users = await countRows('user');
    await run(Synchronize);
    expect(await countRows('user')).toBe(users);
  });

  it('fetches everything once also where the first run itself chooses the only unit', async () => {
    sandbox.state.accounts[0].unitNos.splice(1);
    await run(Synchronize);
    await run(Synchronize);
    expect(sandbox.requests.to('Components/search').map(({ body }) => body)).toMatchObject([
      { forDeviceRequest: { fullSynchronization: true } },
      { forDeviceRequest: { fullSynchronization: false } },
    ]);
  });

  it('leaves a full synchronization that is asked for during a run to the next one', async () => {
    await connect('5.15.32');
    sandbox.faults.add({ action: 'delay', path: 'Components/search', milliseconds: 200 });
    const running = run(Synchronize);
    await vi.waitFor(() => expect(titles).toContain('Retrieving Components'));
    await storage.setFullSyncNextTime(true);
    await running;
    sandbox.requests.clear();
    await run(Synchronize);
    expect(sandbox.requests.to('Components/search')).toMatchObject([
      { body: { forDeviceRequest: { fullSynchronization: true } } },
    ]);
    expect(await storage.getFullSyncNextTime()).toBe(false);
  });

  it.each([
    { fault: { action: 'refuse' }, path: 'Auth', keeps: true },
    { fault: { action: 'status', status: 503 }, path: 'Auth', keeps: true },
    { fault: { action: 'status', status: 429 }, path: 'Auth', keeps: true },
    { fault: { action: 'status', status: 401 }, path: 'Auth', keeps: true },
    { fault: { action: 'status', status: 403 }, path: 'Auth', keeps: true },
    { fault: { action: 'status', status: 403 }, path: 'License', keeps: true },
    { fault: { action: 'status', status: 403 }, path: 'Users/*', keeps: false },
  ] as const)(
    'after $fault.action $fault.status of $path the user keeps his rights: $keeps',
    async ({ fault, path, keeps }) => {
      await connect('5.15.32');
      sandbox.faults.add({ ...fault, path });
      await expect(run(TestConnection)).rejects.toHaveProperty('title');
      expect(TestBed.inject(UserRightService).haveItemUserRights()).toBe(keeps);
      expect(await foreignKeysChecked()).toBe(true);
    },
  );

  it('leaves a user his rights when the answer is empty, and gives them to nobody else', async () => {
    const [former, next] = sandbox.state.accounts;
    const rights = TestBed.inject(UserRightService);
    for (const { login, password } of [former, former, next]) {
      await storeConnection({ login, password });
      await run(TestConnection);
      expect(rights.haveStockUserRights()).toBe(login === former.login);
      sandbox.faults.add({ action: 'empty', path: 'Auth/UserRights' });
    }
  });

  it('goes on with the options and the map that it has when the answer is empty', async () => {
    await connect('5.15.32');
    await run(Synchronize);
    sandbox.faults.add({ action: 'empty', path: 'Options*', times: 0 });
    sandbox.faults.add({ action: 'empty', path: '*/showJobsOnMapTemplate' });
    await run(Synchronize);
    for (const table of ['options', 'showJobsOnMapTemplate'])
      expect(await countRows(table)).toBe(1);
  });

  it.each([
    ['POST', 'Auth', null],
    ['GET', 'Auth', null],
    ['GET', 'Users/*', null],
    ['GET', 'Users/*/Units', null],
    ['GET', 'License', null],
    ['GET', 'License', { kolvaneVersion: 5.15 }],
    ['GET', 'License/*', null],
  ])(
    'says that the server has failed when %s %s is answered with %j',
    async (method, path, body) => {
      await connect('5.15.32');
      const answer = body ? { action: 'status', status: 200, body } : { action: 'empty' };
      sandbox.faults.add({ ...answer, method, path } as Fault);
      await expect(run(TestConnection)).rejects.toHaveProperty('message', 'Server error');
    },
  );

  it.each(['NOT_FOUND_ERR', 'SECURITY_ERR'] as const)(
    'marks a picture whose file fails with %s, and sends the others',
    async (reason) => {
      await sendRealFiles();
      await connect('5.15.32');
      await run(Synchronize);
      const changeLog = TestBed.inject(ChangeLogService);
      const [{ guid, unitGuid }] = await TestBed.inject(JobHistoryService).getAll();
      for (const picture of ['broken', 'good']) {
        await TestBed.inject(JobHistoryPictureService).updateOrInsertEntity(
          Object.assign(new JobHistoryPictureEntity(), {
            guid: picture,
            parentGuid: guid,
            jobHistoryGuid: guid,
            unitGuid,
            fileLocation: picture,
          }),
        );
        await changeLog.updateOrInsertEntity(
          changeLog.createChangeLog(picture, picture, 'Images', guid),
        );
      }
      vi.spyOn(TestBed.inject(FileService), 'loadFileBlob').mockImplementation(async (path) => {
        if (path.endsWith('broken')) throw new FileError('No file', reason);
        const body = new FormData();
        body.append(path, new Blob(['picture']), path);
        return body;
      });

      await run(Submit);

      const waiting = (await changeLog.getPendingChanges()).map(
        ({ displayName, hasSyncErrors }) => ({
          displayName,
          refused: hasSyncErrors,
        }),
      );
      expect(waiting).toContainEqual({ displayName: 'broken', refused: true });
      expect(waiting).toHaveLength(1);
    },
  );

  it('stores next to nothing when the server has nothing new', async () => {
    const { connection } = BaseDatabaseEntity;
    const countWrites = async () =>
      (await connection.query('SELECT total_changes() AS writes'))[0].writes;
    await connect('5.15.32');
    const before = await countWrites();
    await run(Synchronize);
    const first = (await countWrites()) - before;
    await run(Synchronize);
    const second = (await countWrites()) - before - first;
    expect(second).toBeLessThan(first / 10);
  });
});

describe('updateMarks', () => {
  const unit = (guid: string, MarkedForSynchronization?: boolean) =>
    Object.assign(new UnitEntity(), { guid, MarkedForSynchronization });

  it.each([
    { told: 'marks the first unit', marked: [], fleet: false, marks: { a: true } },
    { told: 'keeps the user’s choice', marked: ['b'], fleet: false, marks: {} },
    {
      told: 'moves the mark of a lost unit',
      marked: ['c'],
      fleet: false,
      marks: { a: true, c: false },
    },
    {
      told: 'leaves the choice to the user of a fleet',
      marked: ['c'],
      fleet: true,
      marks: { c: false },
    },
    {
      told: 'takes the only unit of a user, also in a fleet',
      received: ['a'],
      marked: ['c'],
      fleet: true,
      marks: { a: true, c: false },
    },
    {
      told: 'takes no mark by an empty answer',
      received: [],
      marked: ['a'],
      fleet: true,
      marks: {},
    },
  ])('$told', ({ received = ['a', 'b'], marked, fleet, marks }) => {
    const units = updateMarks(
      received.map((guid) => unit(guid)),
      marked.map((guid) => unit(guid, true)),
      fleet,
    );
    const changed = units.filter((each) => each.MarkedForSynchronization !== undefined);
    expect(
      Object.fromEntries(changed.map((each) => [each.guid, each.MarkedForSynchronization])),
    ).toEqual(marks);
  });
});
