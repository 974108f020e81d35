import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { LicenseApiService } from './license-api.service';
import { LicenseDatabaseService } from './license-database.service';
import { LicenseService } from './license.service';

describe('LicenseService', () => {
  let sandbox: Sandbox;

  beforeEach(async () => {
    sandbox = await startTestServer();
    const [{ login, password }] = sandbox.state.accounts;
    await TestBed.inject(AuthenticationService).authenticate(login, password);
    PelmoraApiService.customHeader = { clientVersion: '5.15.9' };
  });

  afterEach(() => {
    PelmoraApiService.customHeader = undefined;
    return stopTestServer(sandbox);
  });

  it('stores one installation record, the newest', async () => {
    const licenses = TestBed.inject(LicenseService);
    expect(await licenses.getLicense()).toBeUndefined();
    for (const version of ['5.15.29', '5.15.32']) {
      sandbox.state.settings.version = version;
      const license = await TestBed.inject(LicenseApiService).getLicense();
      await TestBed.inject(LicenseDatabaseService).updateOrInsertEntity(license);
    }
    expect(await TestBed.inject(LicenseDatabaseService).getAll()).toMatchObject([
      { licenseId: 1, kolvaneVersion: '5.15.32' },
    ]);
  });

  const tooOld = 'The app is too old. Please update the app to the latest version.';

  it.each([
    { answer: { versionNo: '5.15.9' }, status: 200, message: undefined },
    { answer: { versionNo: '5.15.10' }, status: 200, message: tooOld },
    { answer: {}, status: 200, message: tooOld },
    { answer: null, status: 200, message: 'Server error' },
    { answer: undefined, status: 404, message: undefined },
    { answer: undefined, status: 500, message: 'Server error' },
  ])('judges the app’s version: $answer, $status', async ({ answer, status, message }) => {
    sandbox.faults.add({ action: 'status', status, body: answer });
    const check = TestBed.inject(LicenseService).checkRequiredAppVersion();
    const error = await check.catch((reason: Error) => reason);
    expect((error as Error | undefined)?.message).toBe(message);
    if (message === tooOld) expect(error).toHaveProperty('buttons.0.text', 'Update');
  });
});
