import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import type { HttpError } from '@/errors/http-error';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { UserEntity } from '../model/user.entity';
import { AuthenticationService } from './authentication.service';
import { TokenService } from './token.service';
import { UserRightService } from './user-right.service';
import { UserService } from './user.service';

describe('AuthenticationService', () => {
  let sandbox: Sandbox;
  let authentication: AuthenticationService;
  let tokens: TokenService;
  let login: string;
  let password: string;

  beforeEach(async () => {
    sandbox = await startTestServer();
    authentication = TestBed.inject(AuthenticationService);
    tokens = TestBed.inject(TokenService);
    [{ login, password }] = sandbox.state.accounts;
  });

  afterEach(() => stopTestServer(sandbox));

  const logIns = () => sandbox.requests.to('Auth', 'POST');

  /** Stores the user with these units, and all units of the installation. */
  async function storeUser(unitNos: string[]) {
    const all = [...sandbox.state.units.all()];
    const own = all.filter((unit) => unitNos.includes(unit.unitNo));
    await TestBed.inject(UnitService).updateOrInsertEntities(
      all.map(({ guid, unitNo, name }) => Object.assign(new UnitEntity(), { guid, unitNo, name })),
    );
    const unitGuidList = own.map((unit) => unit.guid).join(',');
    await TestBed.inject(UserService).LogUserIn(
      Object.assign(new UserEntity(), { guid: 'me', userNo: '1', login, unitGuidList }),
    );
  }

  it('uses the token of the unit that a request concerns', async () => {
    const [unitNo] = sandbox.state.accounts[0].unitNos;
    await authentication.authenticate(login, password);
    await authentication.authenticate(login, password, unitNo);
    expect(logIns().map(({ body }) => Object.keys(body as object))).toEqual([
      ['login', 'password'],
      ['login', 'password', 'unitNo'],
    ]);
    const api = TestBed.inject(PelmoraApiService);
    await api.get(authentication, 'Auth');
    await api.get(authentication, 'Auth', unitNo);
    expect(sandbox.requests.to('Auth', 'GET').map((request) => request.unitNo)).toEqual([
      undefined,
      unitNo,
    ]);
  });

  it('lets a screen that asks right after the start wait for the token', async () => {
    const [unitNo] = sandbox.state.accounts[0].unitNos;
    await storeUser([unitNo]);
    sandbox.faults.add({ action: 'delay', path: 'Auth', milliseconds: 200 });
    void authentication.authenticateAllUnits({ login, password });
    await TestBed.inject(PelmoraApiService).get(authentication, 'Auth', unitNo);
    expect(sandbox.requests.to('Auth', 'GET')).toMatchObject([{ unitNo, status: 200 }]);
  });

  it('keeps password and login out of the errors of a refused log-in', async () => {
    const refusal = authentication.authenticate(login, 'wrong-secret');
    const error = await refusal.catch((reason: HttpError) => reason);
    expect(error).toHaveProperty('message', expect.stringContaining('Wrong user name or password'));
    const user = Object.assign(new UserEntity(), { login: 'some/body' });
    sandbox.faults.add({ action: 'status', status: 500 });
    const roles = await authentication.getRoles(user).catch((reason: HttpError) => reason);
    expect(roles).toHaveProperty('details', expect.stringContaining('/roles'));
    expect(JSON.stringify([error, roles])).not.toMatch(new RegExp(`wrong-secret|${login}|some`));
  });

  it('logs in to each of the user’s units, also when one of them refuses', async () => {
    const { unitNos } = sandbox.state.accounts[0];
    await storeUser(unitNos);
    tokens.setToken('lost', 'old token');
    sandbox.faults.add({ action: 'status', status: 500, nth: 1 });
    const connection = await TestBed.inject(DatabaseSettingsService).getFirstDbSetting();
    await expect(authentication.authenticateAllUnits(connection)).rejects.toThrow('Server error');
    await vi.waitFor(() => {
      expect(logIns()).toHaveLength(unitNos.length);
      const known = unitNos.filter((unitNo) => tokens.getCachedToken(unitNo));
      expect(known).toHaveLength(unitNos.length - 1);
    });
    expect(tokens.getCachedToken('lost')).toBeUndefined();
  });

  it('goes on without a unit that refuses the user, unless he works on it', async () => {
    const { unitNos } = sandbox.state.accounts[0];
    await storeUser(unitNos);
    sandbox.faults.add({ action: 'status', status: 401, times: 0 });
    await authentication.authenticateAllUnits({ login, password });
    expect(tokens.hasLostUnit(unitNos[0])).toBe(true);
    const units = TestBed.inject(UnitService);
    const [unit] = await units.getUnits();
    await units.updateOrInsertEntity(Object.assign(unit, { MarkedForSynchronization: true }));
    await expect(authentication.authenticateAllUnits({ login, password })).rejects.toThrow(
      /^Unauthorized$/,
    );
    await expect(authentication.authenticate(login, '')).rejects.toThrow(/^Wrong user name/);
  });

  it('leaves out stored units that the user has lost', async () => {
    const [unitNo] = sandbox.state.accounts[0].unitNos;
    await storeUser([unitNo]);
    await authentication.authenticateAllUnits({ login, password });
    expect(logIns().map((request) => request.body)).toEqual([expect.objectContaining({ unitNo })]);
  });

  it.each([
    { stored: undefined, apiPrefix: 'required', found: true, probes: 1 },
    { stored: undefined, apiPrefix: 'none', found: false, probes: 1 },
    { stored: false, apiPrefix: 'required', found: false, probes: 0 },
    { stored: true, apiPrefix: 'none', found: true, probes: 0 },
  ] as const)(
    'finds out about "/api" unless it is known: $stored, $apiPrefix',
    async ({ stored, apiPrefix, found, probes }) => {
      sandbox.apiPrefix = apiPrefix;
      const storage = TestBed.inject(LocalStorageService);
      await storage.setUsePelmoraAPI(stored);
      await authentication.SetPelmoraApiAfterUrl();
      expect(TestBed.inject(PelmoraApiService).applyAPItoUrl).toBe(found);
      expect(sandbox.requests.all()).toHaveLength(probes);
      expect(await storage.getUsePelmoraAPI()).toBe(stored);
      if (probes === 0) return;
      await authentication.authenticate(login, password);
      expect(await storage.getUsePelmoraAPI()).toBe(found);
    },
  );

  it.each([0, 1])('learns who user %i is, with units, roles and rights', async (index) => {
    const users = TestBed.inject(UserService);
    const account = sandbox.state.accounts[index];
    await authentication.authenticate(account.login, account.password);
    const { userNo } = await authentication.getUserInfo();
    const user = await users.getUser(userNo);
    await users.getUserUnits(user);
    await authentication.getRoles(user);
    await users.LogUserIn(user);
    await authentication.GetUserRights();

    const stored = await users.getLoggedInUser();
    expect(stored?.userNo).toBe(account.userNo);
    expect(stored?.getUnitGuidListAsArray()).toHaveLength(account.unitNos.length);
    expect(stored?.roleGuidList).toBe(account.roles.map((role) => role.guid).join(','));
    expect(TestBed.inject(UserRightService).hasUserRight(account.rights[0])).toBe(true);

    account.roles = [];
    await users.LogUserIn(await authentication.getRoles(user));
    expect((await users.getLoggedInUser())?.roleGuidList).toBeNull();
  });
});
