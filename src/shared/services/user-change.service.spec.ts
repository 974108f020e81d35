import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../sandbox/server.ts';
import { JobProgressService } from '@/job/Job/services/job-progress.service';
import { JobService } from '@/job/Job/services/job.service';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { ComponentService } from '@/job/component/services/component.service';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import { SideMenuPage, SynchronizationType } from '@/shared/model/types';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { UserService } from '@/shared/user/services/user.service';
import { addHours, findJob } from '@/testing/test-engineer';
import { becomeQuiet, setUpPhone, synchronize } from '@/testing/test-phone';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { NavigationService } from '@/tools/navigation.service';
import { LocalStorageService } from './local-storage.service';
import { UserChangeService } from './user-change.service';

describe('a device that passes to another user', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    sandbox = await startTestServer();
    await setUpPhone();
    await becomeQuiet(sandbox);
    TestBed.inject(NavigationService).settleIn(SideMenuPage.Stock);
  });

  afterEach(() => {
    PelmoraApiService.customHeader = undefined;
    return stopTestServer(sandbox);
  });

  const begin = async () => {
    const jobs = await TestBed.inject(JobService).getAll();
    await TestBed.inject(JobProgressService).activate(jobs.find(({ jobNo }) => jobNo === '1003')!);
  };
  const enter = async (login: string, password: string) => {
    await TestBed.inject(ConnectionService).changeUser(login, password);
    await synchronize(SynchronizationType.RetrieveUnits);
  };
  const userNo = async () => (await TestBed.inject(UserService).getLoggedInUser())?.userNo;
  const place = () => TestBed.inject(LocalStorageService).getLastLocationPath();

  it('leaves a device in which nobody was let in to its owner, and his work to his name', async () => {
    const [owner, next] = sandbox.state.accounts;
    const connection = TestBed.inject(ConnectionService);
    await connection.save({ ...(await connection.open()), login: next.login, password: 'any' });
    sandbox.faults.add({ action: 'refuse', times: 0 });
    await expect(synchronize(SynchronizationType.RetrieveUnits)).rejects.toThrow();
    sandbox.faults.clear();
    await begin();
    sandbox.requests.clear();
    await synchronize();
    expect(new Set(sandbox.requests.all().map(({ login }) => login))).toEqual(
      new Set([owner.login, undefined]),
    );
    expect(await TestBed.inject(ChangesService).hasPendingChanges()).toBe(false);
  });

  it('knows a user again to whom the office has given another number and another first unit', async () => {
    const [owner] = sandbox.state.accounts;
    await begin();
    for (const { guid } of sandbox.state.users.all(({ userNo }) => userNo === owner.userNo)) {
      sandbox.state.users.change(guid, { userNo: 'N-1' });
    }
    owner.userNo = 'N-1';
    owner.unitNos.reverse();
    await synchronize();
    expect(await userNo()).toBe('N-1');
    expect(await TestBed.inject(ChangesService).hasPendingChanges()).toBe(false);
  });

  it.each([
    { path: 'Auth', action: 'status', status: 401, isRefused: true },
    { path: 'Users/*', action: 'status', status: 403, isRefused: true },
    { path: 'Users/*/Units', action: 'status', status: 200, body: [], isRefused: true },
    { path: 'Users/*/Units', action: 'empty', isRefused: false },
    // A hotspot may forbid a log-in, too.
    { path: 'Auth', action: 'status', status: 403, isRefused: false },
    { path: 'Auth', action: 'status', status: 500, isRefused: false },
    { path: 'Auth', action: 'refuse', isRefused: false },
    // The app looks for the API in its other place, too.
    { path: 'Auth', action: 'rubbish', times: 2, isRefused: false },
  ] as const)('lets work be given up after $path, $action $status: $isRefused', async (example) => {
    const { isRefused, ...fault } = example;
    await begin();
    sandbox.faults.add(fault);
    await expect(synchronize()).rejects.toThrow();
    const changes = TestBed.inject(ChangesService);
    const refusals = async () =>
      (await changes.getUnsyncedChanges()).map((change) => !!change.isRefused && !!change.refusal);
    expect(await refusals()).toEqual([isRefused]);
    await synchronize();
    expect(await refusals()).toEqual([]);
  });

  it('passes on when its owner has lost all units: he goes on, until his work is given up', async () => {
    const [, next] = sandbox.state.accounts;
    await begin();
    const job = await TestBed.inject(JobService).getByGuid(findJob(sandbox.state, '1003').guid);
    await addHours(job!.jobHistory!, 2);
    sandbox.faults.add({ action: 'cut', path: 'JobHistories/appSubmit' });
    await expect(synchronize()).rejects.toThrow();
    sandbox.faults.add({ action: 'status', status: 200, body: [], path: 'Users/*/Units' });
    await expect(synchronize()).rejects.toThrow('You do not have access to any Units');
    sandbox.faults.add({ action: 'status', status: 403, path: 'Users/*' });
    await expect(enter(next.login, next.password)).rejects.toThrow();

    expect(TestBed.inject(UserRightService).haveStockUserRights()).toBe(true);
    const changes = TestBed.inject(ChangesService);
    const [beginning] = await changes.getUnsyncedChanges();
    expect(beginning.isShutOut).toBe(true);
    await changes.discard(beginning.changeObject!);
    await enter(next.login, next.password);
    expect(await userNo()).toBe(next.userNo);
  });

  it('counts no password as refused that has just been typed', async () => {
    const [{ login }] = sandbox.state.accounts;
    await begin();
    sandbox.faults.add({ action: 'status', status: 401, path: 'Auth' });
    await expect(synchronize()).rejects.toThrow();
    await TestBed.inject(ConnectionService).changeUser(login, 'new');
    const [waiting] = await TestBed.inject(ChangesService).getUnsyncedChanges();
    expect(waiting.isRefused).toBe(false);
  });

  it('sends no work in the name of the next one, and lets its owner go on', async () => {
    const [owner, next] = sandbox.state.accounts;
    await begin();
    sandbox.faults.add({ action: 'status', status: 400, path: 'JobHistories/appSubmit' });
    await synchronize();
    const waiting = 'You have unsynchronized data.';
    await expect(TestBed.inject(UserChangeService).logOff()).rejects.toThrow(waiting);
    await expect(enter(next.login, 'mistyped')).rejects.toThrow();
    await expect(enter(next.login, next.password)).rejects.toHaveProperty('message', waiting);
    expect([await userNo(), await place()]).toEqual([owner.userNo, 'Stock']);
    await synchronize();
    expect(await TestBed.inject(ChangesService).hasPendingChanges()).toBe(false);
  });

  it.each(['logs off first', 'enters himself in the guide'])(
    'starts with the jobs when the next one %s',
    async (way) => {
      const [, next] = sandbox.state.accounts;
      const components = TestBed.inject(ComponentService);
      if (way === 'logs off first') {
        await TestBed.inject(UserChangeService).logOff();
        expect([await userNo(), await place()]).toEqual([undefined, 'JobLists']);
      }
      await components.searchLike('1001');
      await enter(next.login, next.password);
      expect([await userNo(), await place()]).toEqual([next.userNo, 'JobLists']);
      expect(components.lastSearchValue).toBeUndefined();
    },
  );
});
