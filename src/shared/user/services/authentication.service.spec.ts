import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import type { HttpError } from '@/errors/http-error';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { startTestServer, stopTestServer, storeConnection } from '@/testing/test-server';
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

  /** Stores the user with these units, and all units of the installation, of which he works on one. */
  async function storeUser(unitNos: string[], selected?: string) {
    const all = [...sandbox.state.units.all()];
    const own = all.filter((unit) => unitNos.includes(unit.unitNo));
    await TestBed.inject(UnitService).updateOrInsertEntities(
      all.map(({ guid, unitNo, name }) => {
        const MarkedForSynchronization = unitNo === selected;
        return Object.assign(new UnitEntity(), { guid, unitNo, name, MarkedForSynchronization });
      }),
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

  it.each(['get', 'post'] as const)(
    'lets whoever asks with %s wait for the token, and has one fetched where none is on its way',
    async (method) => {
      const [unitNo] = sandbox.state.accounts[0].unitNos;
      await storeUser([unitNo], unitNo);
      const api = TestBed.inject(PelmoraApiService);
      const ask = () =>
        method === 'get'
          ? api.get(authentication, 'Options', unitNo)
          : api.post(authentication, 'JobHistories/searchCount', {}, unitNo);
      sandbox.faults.add({ action: 'refuse', path: 'Auth' });
      await expect(authentication.authenticateAllUnits()).rejects.toThrow();
      sandbox.requests.clear();
      sandbox.faults.add({ action: 'delay', path: 'Auth', milliseconds: 100 });
      await Promise.all([ask(), ask()]);
      expect(sandbox.requests.all()).toMatchObject([{ path: 'Auth' }, { unitNo }, { unitNo }]);
    },
  );

  it('keeps no request waiting for another unit, and no token of a user who has left', async () => {
    const [own, other] = sandbox.state.accounts[0].unitNos;
    await storeUser([own, other], own);
    const nth = [own, other].sort().indexOf(other) + 1;
    sandbox.faults.add({ action: 'delay', path: 'Auth', nth, milliseconds: 500 });
    const logIn = authentication.authenticateAllUnits();
    await TestBed.inject(PelmoraApiService).get(authentication, 'Options', own);
    expect(sandbox.requests.to('Options')).toMatchObject([{ unitNo: own }]);
    await TestBed.inject(ConnectionService).changeUser('somebody', 'else');
    await logIn;
    expect([own, other].map((unitNo) => tokens.getCachedToken(unitNo))).toEqual([
      undefined,
      undefined,
    ]);
  });

  it('tries a wrong password once for each start and run, on however many units', async () => {
    const { unitNos } = sandbox.state.accounts[0];
    await storeUser(unitNos, unitNos[1]);
    await storeConnection({ password: 'wrong' });
    const askForAll = async () => {
      const asked = [
        authentication.authenticateAllUnits(),
        authentication.authenticate(login, 'wrong', unitNos[1]),
        authentication.getDocumentlinkToken(unitNos[0]),
      ];
      await Promise.all(
        asked.map((each) => expect(each).rejects.toHaveProperty('statusCode', 400)),
      );
    };
    await askForAll();
    await askForAll();
    expect(logIns()).toHaveLength(1);
    await Promise.all([
      expect(authentication.authenticate(login, 'wrong')).rejects.toThrow(),
      askForAll(),
    ]);
    await askForAll();
    expect(logIns()).toHaveLength(2);
  });

  it('sends no log-in without a password, and tells the user where to enter it', async () => {
    const { unitNos } = sandbox.state.accounts[0];
    await storeUser(unitNos, unitNos[0]);
    await storeConnection({ password: '' });
    for (const unitNo of [undefined, unitNos[0]]) {
      const logIn = authentication.authenticate(login, '', unitNo);
      await expect(logIn).rejects.toThrow('Your password is missing on this device.');
    }
    expect(tokens.session.refusal).toBeDefined();
    expect(logIns()).toHaveLength(0);
  });

  it('asks no more for a unit that was refused since its last token, until a run does', async () => {
    const [own, other] = sandbox.state.accounts[0].unitNos;
    await authentication.authenticate(login, password);
    await authentication.authenticate(login, password, own);
    sandbox.state.accounts[0].password = 'new';
    sandbox.requests.clear();
    for (let poll = 0; poll < 2; poll++) {
      await expect(authentication.authenticate(login, password, own)).rejects.toThrow();
    }
    expect(logIns()).toHaveLength(1);
    await authentication.authenticate(login, 'new');
    await authentication.authenticate(login, 'new', own);
    await authentication.authenticate(login, 'new', other);
    expect(logIns()).toHaveLength(4);
  });

  it('takes no password along to the server of the next user', async () => {
    const { unitNos } = sandbox.state.accounts[0];
    await storeUser(unitNos, unitNos[0]);
    let answer!: (logIn: object) => void;
    const post = vi.spyOn(TestBed.inject(PelmoraApiService), 'postAnonymous');
    post.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    const logIn = authentication.authenticateAllUnits();
    await vi.waitFor(() => expect(post).toHaveBeenCalledOnce());
    await TestBed.inject(ConnectionService).changeUser('somebody', 'else');
    answer({ accessToken: 'his' });
    await logIn;
    expect(post).toHaveBeenCalledOnce();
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

  it.each([
    { fault: { action: 'status', status: 401 }, failure: undefined },
    { fault: { action: 'status', status: 500 }, failure: /^Server error/ },
    { fault: { action: 'status', status: 503 }, failure: /^Service Unavailable/ },
    { fault: { action: 'rubbish' }, failure: /^Invalid Server address/ },
    { fault: { action: 'refuse' }, failure: /^Invalid Server address/ },
  ] as const)(
    'goes on without a unit whose log-in ends with $fault.action $fault.status, unless he works on it',
    async ({ fault, failure }) => {
      const [own, other] = sandbox.state.accounts[0].unitNos;
      await storeUser([own, other], own);
      tokens.setToken(other, 'old token');
      const failing = async (unitNo: string) => {
        sandbox.faults.clear();
        const nth = [own, other].sort().indexOf(unitNo) + 1;
        sandbox.faults.add({ ...fault, path: 'Auth', nth });
        await authentication.authenticateAllUnits();
      };
      await failing(other);
      expect([own, other].map((unitNo) => tokens.hasLostUnit(unitNo))).toEqual([false, true]);
      if (failure) expect(tokens.getFailure(other)).toMatch(failure);
      else expect(tokens.getFailure(other)).toBeUndefined();
      await expect(failing(own)).rejects.toThrow(failure ?? /^Unauthorized$/);
    },
  );

  it('says that a log-in is wrong where the server tells nothing but a status', async () => {
    sandbox.faults.add({ action: 'status', status: 401 });
    await expect(authentication.authenticate(login, 'wrong')).rejects.toThrow(/^Wrong user name/);
  });

  it('leaves out stored units that the user has lost', async () => {
    const [unitNo] = sandbox.state.accounts[0].unitNos;
    await storeUser([unitNo]);
    await authentication.authenticateAllUnits();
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

  it.each([
    { known: false, apiPrefix: 'required' },
    { known: true, apiPrefix: 'none' },
  ] as const)('follows an API that has moved, but no hotspot: $known', async (example) => {
    const storage = TestBed.inject(LocalStorageService);
    await storage.setUsePelmoraAPI(example.known);
    const logIn = async (typed: string) => {
      await authentication.SetPelmoraApiAfterUrl();
      await authentication.authenticate(login, typed);
    };
    for (const fault of [{ action: 'status', status: 404 }, { action: 'rubbish' }] as const) {
      sandbox.faults.add({ ...fault, times: 0 });
      await expect(logIn(password)).rejects.toThrow('Invalid Server address');
      expect(TestBed.inject(PelmoraApiService).applyAPItoUrl).toBe(example.known);
      sandbox.faults.clear();
    }

    sandbox.apiPrefix = example.apiPrefix;
    sandbox.requests.clear();
    await expect(logIn('wrong')).rejects.toThrow('Wrong user name or password');
    expect(logIns().map(({ status }) => status)).toEqual([404, 400]);
    await logIn(password);
    expect(await storage.getUsePelmoraAPI()).toBe(!example.known);
  });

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
