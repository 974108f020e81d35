import type { SQLiteConnection } from '@capacitor-community/sqlite';
import { Preferences } from '@capacitor/preferences';
import { takeOverFormerDatabase } from './former-database';

const FORMER_STORE = '_ionicstorage';

/**
 * Earlier releases kept the settings in a database of their own, as the texts that are kept now. The device's
 * name comes last and tells from then on that all are here: what the user has set since stays.
 */
export async function takeOverFormerSettings(driver: SQLiteConnection): Promise<void> {
  if ((await Preferences.get({ key: 'deviceId' })).value) return;
  await takeOverFormerDatabase(FORMER_STORE);
  // To open a missing one would create it.
  if (!(await driver.isDatabase(FORMER_STORE)).result) return;
  const store = await driver.createConnection(FORMER_STORE, false, 'no-encryption', 1, false);
  try {
    await store.open();
    const { values = [] } = await store.query(
      `SELECT key, value FROM _ionickv WHERE json_valid(value) ORDER BY key = 'deviceId'`,
    );
    for (const { key, value } of values) await Preferences.set({ key, value });
  } finally {
    await driver.closeConnection(FORMER_STORE, false);
  }
}
