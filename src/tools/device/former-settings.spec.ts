import type { SQLiteConnection } from '@capacitor-community/sqlite';
import initSqlJs from 'sql.js';
import { takeOverFormerSettings } from './former-settings';

const { kept, set } = vi.hoisted(() => ({ kept: new Map<string, string>(), set: vi.fn() }));
vi.mock('@capacitor/preferences', () => ({
  Preferences: { get: async ({ key }: { key: string }) => ({ value: kept.get(key) }), set },
}));
// It lies where this release looks already.
vi.mock('@capacitor-community/sqlite', () => ({
  CapacitorSQLite: { isDatabase: async () => ({ result: true }) },
}));

it('takes the settings of an earlier release over once, also when that was interrupted', async () => {
  const store = new (await initSqlJs()).Database();
  store.run(`CREATE TABLE _ionickv (id INTEGER PRIMARY KEY, key UNIQUE, value);
    INSERT INTO _ionickv (key, value) VALUES ('deviceId', '"a"'), ('openBefore', 'true'), ('lastFilter', '{"cut')`);
  const query = async (sql: string) => ({
    values: store.exec(sql)[0].values.map(([key, value]) => ({ key, value })),
  });
  const driver = {
    isDatabase: async () => ({ result: true }),
    createConnection: async () => ({ open: async () => undefined, query }),
    closeConnection: async () => undefined,
  } as unknown as SQLiteConnection;
  set.mockImplementation(async ({ key, value }) => void kept.set(key, value));

  set.mockImplementationOnce(async ({ key, value }) => {
    kept.set(key, value);
    throw new Error('The process ends.');
  });
  await expect(takeOverFormerSettings(driver)).rejects.toThrow();
  await takeOverFormerSettings(driver);
  expect(Object.fromEntries(kept)).toEqual({ deviceId: '"a"', openBefore: 'true' });

  kept.set('openBefore', 'false');
  await takeOverFormerSettings(driver);
  expect(kept.get('openBefore')).toBe('false');
});
