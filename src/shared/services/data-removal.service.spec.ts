import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { AlertController, type AlertButton, type AlertOptions } from '@ionic/angular';
import { provideTranslateService } from '@ngx-translate/core';
import { openTestDatabase } from '@/testing/test-database';
import { NavigationService } from '@/tools/navigation.service';
import { BaseDatabaseEntity } from './base-database-entity.service';
import { DataRemovalService } from './data-removal.service';
import { GlobalSettings } from './global-settings';
import { GlobalSettingsBase } from './global-settings.base';
import { LocalStorageService } from './local-storage.service';

describe('clearing all data', () => {
  const alerts: AlertOptions[] = [];
  const run = (sql: string) => BaseDatabaseEntity.connection.query(sql);
  const count = async (table: string) => (await run(`SELECT COUNT(*) AS n FROM "${table}"`))[0].n;

  beforeEach(async () => {
    await openTestDatabase();
    await run(`PRAGMA foreign_keys=ON`);
    await run(
      `INSERT INTO databaseSettings (guid, databaseId, serverAddress) VALUES ('1', 1, 'ship')`,
    );
    await run(`INSERT INTO unit (guid) VALUES ('u')`);
    await run(`INSERT INTO changeLog (guid) VALUES ('c')`);
    localStorage.clear();
    alerts.length = 0;
    const create = async (options: AlertOptions) => {
      alerts.push(options);
      return { present: async () => undefined };
    };
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideRouter([]),
        provideTranslateService(),
        { provide: GlobalSettingsBase, useClass: GlobalSettings },
        { provide: AlertController, useValue: { create } },
      ],
    });
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  async function answerYes() {
    await TestBed.inject(DataRemovalService).clearData();
    const yes = alerts[0].buttons?.[1] as AlertButton;
    yes.handler?.(undefined);
  }

  it('keeps the connection and the job list for added jobs, and starts anew', async () => {
    const navigate = vi
      .spyOn(TestBed.inject(NavigationService), 'NavigateMain')
      .mockResolvedValue();
    const storage = TestBed.inject(LocalStorageService);
    await storage.setOpenBefore(true);
    await storage.resetFullSync('unit');
    await answerYes();
    expect(alerts[0].subHeader).toBe('AlertMessage.UnsynchronizedData');
    await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith('root'));
    await vi.waitFor(async () => expect(await count('jobList')).toBe(1));
    expect([await count('unit'), await count('changeLog')]).toEqual([0, 0]);
    expect(await run('SELECT serverAddress FROM databaseSettings')).toEqual([
      { serverAddress: 'ship' },
    ]);
    expect(await run('PRAGMA foreign_keys')).toEqual([{ foreign_keys: 1 }]);
    expect([await storage.getFullSyncNextTime(), await storage.getOpenBefore()]).toEqual([
      true,
      false,
    ]);
  });

  it('removes nothing when one table cannot be emptied, and says so', async () => {
    await run(
      `CREATE TRIGGER locked BEFORE DELETE ON changeLog BEGIN SELECT RAISE(ABORT, 'locked'); END`,
    );
    const unhandled = vi.fn();
    process.once('unhandledRejection', unhandled);
    await answerYes();
    await vi.waitFor(() => expect(alerts).toHaveLength(2));
    expect(alerts[1].message).toBe('Settings.ClearDataFailed');
    expect([await count('unit'), await count('changeLog')]).toEqual([1, 1]);
    expect(await run('PRAGMA foreign_keys')).toEqual([{ foreign_keys: 1 }]);
    await vi.waitFor(() => expect(unhandled).toHaveBeenCalled());
  });
});
