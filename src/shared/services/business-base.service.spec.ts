import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../sandbox/server.ts';
import { ForDeviceRequest } from '@/shared/api/request/for-device-request';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserEntity } from '@/shared/user/model/user.entity';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { UserService } from '@/shared/user/services/user.service';
import { startTestServer, stopTestServer } from '@/testing/test-server';

const user = (guid: string, unitGuid: string, fields: Partial<UserEntity> = {}) =>
  Object.assign(new UserEntity(), { guid, unitGuid, userNo: guid, name: guid, ...fields });

describe('BusinessBaseService', () => {
  let sandbox: Sandbox;
  let users: UserService;
  let unit: { guid: string; unitNo: string };
  let colleagues: string[];

  beforeEach(async () => {
    sandbox = await startTestServer();
    users = TestBed.inject(UserService);
    const [{ login, password, unitNos }] = sandbox.state.accounts;
    unit = sandbox.state.units.find(({ unitNo }) => unitNo === unitNos[0])!;
    colleagues = sandbox.state.users
      .all()
      .filter((each) => each.unitGuid === unit.guid && !each['inactive'])
      .map(({ guid }) => guid)
      .sort();
    await TestBed.inject(UnitService).updateOrInsertEntity(
      Object.assign(new UnitEntity(), { ...unit, MarkedForSynchronization: true }),
    );
    await TestBed.inject(AuthenticationService).authenticate(login, password, unit.unitNo);
    await users.updateOrInsertEntities([user('gone', unit.guid), user('elsewhere', 'other unit')]);
  });

  afterEach(() => stopTestServer(sandbox));

  const storedGuids = async () => (await users.getAll()).map(({ guid }) => guid).sort();
  const confirmations = () => sandbox.requests.to('Device/confirm');

  it.each([
    { full: true, force: false, kept: ['elsewhere'] },
    { full: false, force: true, kept: ['elsewhere'] },
    { full: false, force: false, kept: ['elsewhere', 'gone'] },
  ])('replaces the unit’s rows: full $full, forced $force', async ({ full, force, kept }) => {
    const request = new ForDeviceRequest('device-1', full);
    await users.searchAndConfirmForUnit(request, false, force);
    expect(await storedGuids()).toEqual([...colleagues, ...kept].sort());
    await vi.waitFor(() => expect(confirmations()[0]?.body).toEqual({ ...request }));
    const [search] = sandbox.requests.to('Users/search');
    expect(search).toMatchObject({ unitNo: unit.unitNo, body: { forDeviceRequest: request } });
  });

  it.each(['refuse', 'cut', 'rubbish', 'status'] as const)(
    'keeps the stored rows and confirms nothing when the answer fails: %s',
    async (action) => {
      sandbox.faults.add({ action, path: 'Users/search' });
      const request = new ForDeviceRequest('device-1', true);
      await expect(users.searchAndConfirmForUnit(request)).rejects.toThrow();
      expect(await storedGuids()).toEqual(['elsewhere', 'gone']);
      expect(confirmations()).toEqual([]);
    },
  );

  it('keeps the stored rows and confirms nothing when the new ones cannot be stored', async () => {
    const connection = users.databaseServiceExposed();
    await connection.executeRawQuery(
      `CREATE TRIGGER full BEFORE INSERT ON "user" BEGIN SELECT RAISE(ABORT, 'disk full'); END`,
    );
    const request = new ForDeviceRequest('device-1', true);
    await expect(users.searchAndConfirmForUnit(request)).rejects.toThrow('disk full');
    expect(await storedGuids()).toEqual(['elsewhere', 'gone']);
    expect(confirmations()).toEqual([]);
  });

  it('reports a failed confirmation, but has the rows', async () => {
    const report = vi.spyOn(TestBed.inject(ErrorHandler), 'handleError').mockReturnValue();
    sandbox.faults.add({ action: 'status', path: 'Device/confirm' });
    const rows = await users.searchAndConfirmForUnit(new ForDeviceRequest('device-1', true));
    expect(rows).toHaveLength(colleagues.length);
    await vi.waitFor(() => expect(report).toHaveBeenCalledOnce());
  });

  it('leaves the logged-in user’s row as it is', async () => {
    const [guid] = colleagues;
    await users.LogUserIn(user(guid, unit.guid, { unitGuidList: unit.guid }));
    await users.searchAndConfirmForUnit(new ForDeviceRequest('device-1', true));
    expect(await users.getLoggedInUser()).toMatchObject({ guid, unitGuidList: unit.guid });
    expect(await storedGuids()).toEqual([...colleagues, 'elsewhere'].sort());
  });
});
