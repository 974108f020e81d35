import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../sandbox/server.ts';
import { HttpCustomError } from '@/errors/http-custom-error';
import { HttpError, isUnanswered } from '@/errors/http-error';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitApiService } from '@/shared/unit/services/unit-api.service';
import { TokenService } from '@/shared/user/services/token.service';
import { startTestServer, stopTestServer, storeConnection } from '@/testing/test-server';
import { NetworkState } from '@/tools/device/network-state';
import { PelmoraApiService } from './pelmora-api.service';
import { describeFailure } from './request-failure';

const CONSOLATION = '\r\nThe server did not answer. Your work is kept on this device.';
const errorBody = {
  errors: [{ text: 'The job is closed.' }, { text: 'The item is blocked.' }],
  brokenRules: [{ description: 'A remark is missing.' }],
};

describe('PelmoraApiService', () => {
  let sandbox: Sandbox;
  let api: PelmoraApiService;
  let units: UnitApiService;

  beforeEach(async () => {
    sandbox = await startTestServer();
    api = TestBed.inject(PelmoraApiService);
    units = TestBed.inject(UnitApiService);
  });

  afterEach(() => stopTestServer(sandbox));

  const failureOf = (request: Promise<unknown>) =>
    request.then(
      () => expect.unreachable(),
      (error: HttpError) => error,
    );

  it.each([
    { serverAddress: 'ship:8100', useHttps: false, api: undefined, url: 'http://ship:8100/Units' },
    { serverAddress: 'ship', useHttps: true, api: true, url: 'https://ship/api/Units' },
    { serverAddress: 'HTTPS://ship', useHttps: false, api: false, url: 'HTTPS://ship/Units' },
    { serverAddress: 'http://ship', useHttps: true, api: false, url: 'https://ship/Units' },
    { serverAddress: 'httpd.ship', useHttps: false, api: false, url: 'http://httpd.ship/Units' },
  ])('reaches Units at $url', ({ serverAddress, useHttps, api: prefix, url }) => {
    api.applyAPItoUrl = prefix;
    expect(api.buildUrl('Units', { serverAddress, useHttps })).toBe(url);
  });

  it('gives up the answers that the device has slept through, and only those', async () => {
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    const login = { login: 'karlsen', password: 'nordlys' };
    const ask = () => api.post(units, 'Auth', login);
    sandbox.faults.add({ action: 'delay', milliseconds: 300, times: 2 });
    const before = failureOf(ask());
    await new Promise((isSent) => setTimeout(isSent));
    TestBed.inject(NetworkState).connectionsLost.next();
    const after = ask();
    vi.advanceTimersByTime(10_000);
    vi.useRealTimers();
    expect((await before).message).toBe(`Timeout has occurred${CONSOLATION}`);
    await expect(after).resolves.toHaveProperty('accessToken');
  });

  it.each([
    { status: 404, message: 'Invalid Server address' },
    { status: 500, message: 'Server error' },
    {
      status: 403,
      message: 'You do not have user rights to update Enhed. Contact your KOLVANE administrator.',
    },
    {
      status: 409,
      body: errorBody,
      message: 'The job is closed.\r\nThe item is blocked.\r\nA remark is missing.',
    },
    { status: 409, body: 'closed', message: 'Conflict' },
    {
      status: 400,
      body: { errors: [{ text: 'Invalid credentials' }] },
      message: 'Wrong user name or password\r\nServer error: Invalid credentials',
    },
  ])('says what status $status means: $message', async ({ status, body, message }) => {
    sandbox.faults.add({ action: 'status', status, body });
    const error = await failureOf(units.get());
    expect(error.message).toBe(message);
    expect(error).toBeInstanceOf(status === 403 ? HttpCustomError : HttpError);
  });

  it.each([
    { status: 401, message: 'Unauthorized' },
    { status: 400, message: 'Bad Request' },
    { status: 499, message: 'Settings.ServerError' },
  ])('says $message for a bare $status, as it comes over HTTP/2', ({ status, message }) => {
    const refusal = new HttpErrorResponse({ status, statusText: '' });
    expect(describeFailure(refusal, (key) => key).message).toBe(message);
  });

  it('blames the device, not the server, when an answer finds no room there', () => {
    const error = { message: 'write failed: ENOSPC (No space left on device)' };
    const failure = new HttpErrorResponse({ status: 0, error });
    expect(describeFailure(failure, (key) => key).message).toBe('General.NotStored');
  });

  it.each([
    { action: 'refuse', sentence: CONSOLATION },
    { action: 'rubbish', sentence: '' },
  ] as const)(
    'takes a server that answers with $action for another one',
    async ({ action, sentence }) => {
      sandbox.faults.add({ action, path: 'License' });
      const error = await failureOf(api.get(units, 'License'));
      expect(error.message).toBe(`Invalid Server address${sentence}`);
      expect(isUnanswered(error)).toBe(action === 'refuse');
    },
  );

  it('gives up a log-in that takes too long', async () => {
    sandbox.faults.add({ action: 'delay', milliseconds: 300 });
    const error = await failureOf(api.postAnonymous(units, 'Auth', {}, 20));
    expect(error.message).toBe(`Timeout has occurred${CONSOLATION}`);
  });

  it('tells the server which device asks, whatever letters its name has', async () => {
    const description = { clientName: 'Field', clientID: 'device-1', model: 'Søren’s 電話 📱' };
    PelmoraApiService.customHeader = description;
    try {
      await api.get(units, 'License');
    } finally {
      PelmoraApiService.customHeader = undefined;
    }
    const [{ headers, authorized }] = sandbox.requests.to('License');
    expect(headers.clientId).toBe('device-1');
    expect(JSON.parse(headers.customHeader!)).toEqual(description);
    expect(authorized).toBe(false);
  });

  it('never sends a token in the clear when the connection is encrypted', async () => {
    await storeConnection({ useHttps: true });
    sandbox.requests.clear();
    await failureOf(api.getByUrl(units, `${sandbox.url}/License`));
    expect(sandbox.requests.all()).toEqual([]);
  });

  it.each(['', 'http://'])('sends nothing anywhere when the address is "%s"', async (address) => {
    await storeConnection({ serverAddress: address });
    const { host } = new URL(sandbox.url);
    const error = await failureOf(api.postAnonymous(units, `${host}/Auth`, {}, 1000));
    expect(error.message).toBe(`Invalid Server address${CONSOLATION}`);
    expect(sandbox.requests.all()).toEqual([]);
  });

  it.each([{ serverAddress: 'another.ship' }, { useHttps: true }])(
    'forgets what it knew of a server when it is told $serverAddress $useHttps',
    async (other) => {
      const storage = TestBed.inject(LocalStorageService);
      const tokens = TestBed.inject(TokenService);
      await storage.setUsePelmoraAPI(true);
      api.applyAPItoUrl = true;
      tokens.setToken(undefined, 'old');
      await storeConnection({ login: 'somebody else' });
      expect(api.applyAPItoUrl).toBe(true);
      await storeConnection(other);
      expect(api.applyAPItoUrl).toBeUndefined();
      expect(await storage.getUsePelmoraAPI()).toBeFalsy();
      expect(tokens.getCachedToken()).toBeUndefined();
    },
  );
});
