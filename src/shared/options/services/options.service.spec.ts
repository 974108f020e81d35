import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../../sandbox/server.ts';
import { LicenseEntity } from '@/shared/license/model/license.entity';
import { LicenseApiService } from '@/shared/license/services/license-api.service';
import { LicenseDatabaseService } from '@/shared/license/services/license-database.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { AuthenticationService } from '@/shared/user/services/authentication.service';
import { startTestServer, stopTestServer } from '@/testing/test-server';
import { OptionsService } from './options.service';

describe('OptionsService', () => {
  let sandbox: Sandbox;

  afterEach(() => {
    LicenseApiService.API_VERSION = undefined;
    return stopTestServer(sandbox);
  });

  it.each([
    { version: '5.15.28', requests: ['Options', 'OptionsOffices'] },
    {
      version: '5.15.29',
      requests: [
        'Options',
        'Options/imagesettings',
        'OptionsOffices',
        'OptionsOffices/imagesettings',
      ],
    },
  ])('fetches what a server of version $version offers', async ({ version, requests }) => {
    sandbox = await startTestServer({ version });
    LicenseApiService.API_VERSION = version;
    const [{ login, password, unitNos }] = sandbox.state.accounts;
    const unit = sandbox.state.units.find(({ unitNo }) => unitNo === unitNos[0])!;
    await TestBed.inject(UnitService).updateOrInsertEntity(
      Object.assign(new UnitEntity(), { ...unit, MarkedForSynchronization: true }),
    );
    await TestBed.inject(LicenseDatabaseService).updateOrInsertEntity(
      Object.assign(new LicenseEntity(), { kolvaneVersion: version }),
    );
    const authentication = TestBed.inject(AuthenticationService);
    await authentication.authenticate(login, password);
    await authentication.authenticate(login, password, unit.unitNo);

    const service = TestBed.inject(OptionsService);
    const options = (await service.getOptions())!;
    await service.getOfficeOptions();
    const sent = sandbox.requests.to('Options');
    expect(sent.map(({ path }) => path)).toEqual(requests);
    expect(sent.map(({ unitNo }) => unitNo)).toEqual(
      requests.map((path) => (path === 'OptionsOffices/imagesettings' ? undefined : unit.unitNo)),
    );

    // Older servers say nothing about pictures.
    delete options.defaultImageDimension;
    await service.replaceOptions(options);
    await service.replaceOptions(options);
    const stored = await TestBed.inject(GlobalSettingsBase).getOptions(unit.guid);
    expect(stored.guid).toBe(options.guid);
    expect(stored.defaultImageDimension).toBe('DimensionOriginal');
    expect(stored.imageSettings?.length).toBe(options.imageSettings?.length);
  });
});
