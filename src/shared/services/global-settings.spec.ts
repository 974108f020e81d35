import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import { DatabaseSettingsDatabaseService } from '@/shared/database-settings/services/database-settings-database.service';
import { openTestDatabase } from '@/testing/test-database';
import { BaseDatabaseEntity } from './base-database-entity.service';
import { GlobalSettings } from './global-settings';

describe('GlobalSettings', () => {
  let settings: GlobalSettings;

  const run = (sql: string, ...values: unknown[]) =>
    BaseDatabaseEntity.connection.query(sql, values);

  const storeLicense = (version: string) =>
    run(
      `INSERT OR REPLACE INTO license (licenseId, kolvaneVersion, fleetManagementRole) VALUES (1, ?, '')`,
      version,
    );

  beforeEach(async () => {
    await openTestDatabase();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
    settings = TestBed.inject(GlobalSettings);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it('sees the first installation record, then keeps it until the reset', async () => {
    expect(await settings.getLicense()).toBeUndefined();
    await storeLicense('5.15.28');
    expect((await settings.getLicense())?.kolvaneVersion).toBe('5.15.28');
    await storeLicense('5.15.29');
    expect((await settings.getLicense())?.kolvaneVersion).toBe('5.15.28');
    settings.reset();
    expect((await settings.getLicense())?.kolvaneVersion).toBe('5.15.29');
  });

  it('forgets the former user as soon as another one is saved', async () => {
    const table = TestBed.inject(DatabaseSettingsDatabaseService);
    const connection = Object.assign(new DatabaseSettingsEntity(), { guid: '1', databaseId: 1 });
    await table.updateOrInsertEntity(Object.assign(connection, { login: 'ole', password: 'a' }));
    expect(await settings.getDatabaseSettings()).toMatchObject({ login: 'ole', password: 'a' });
    await table.updateOrInsertEntity(Object.assign(connection, { login: 'eva', password: 'b' }));
    expect(await settings.getDatabaseSettings()).toMatchObject({ login: 'eva', password: 'b' });
  });

  it.each([
    ['5.15.28', undefined],
    ['5.15.29', ['Job']],
  ])(
    'reads the options of a unit, or else of the chosen one, from a server %s',
    async (version, areas) => {
      expect(await settings.getOptions(undefined)).toMatchObject({ kolvaneAppShowDocuments: true });
      await storeLicense(version);
      await run(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1), ('y', 0)`);
      await run(
        `INSERT INTO options (guid, unitGuid, jobNameMandatory) VALUES ('o', 'u', 1), ('x', 'y', 0)`,
      );
      await run(
        `INSERT INTO optionsImageSetting (guid, optionsGuid, imageArea) VALUES ('i', 'o', 'Job')`,
      );
      expect((await settings.getOptions('y')).guid).toBe('x');
      const options = await settings.getOptions(undefined);
      expect(options.jobNameMandatory).toBe(true);
      expect(options.imageSettings?.map(({ imageArea }) => imageArea)).toEqual(areas);
    },
  );
});
