import { copyFileSync, mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import released from '../../src/testing/released-schema.json' with { type: 'json' };
import type { Platform } from './bridge.ts';
import { findDatabase } from './sqlite-plugin.ts';

/** Where another plugin kept the databases. */
const FOLDERS = { android: 'databases', ios: 'Library/LocalDatabase' };

const SETTINGS = [
  'deviceId',
  'fullSyncNextTime',
  'openBefore',
  'lastLocationPath',
  'lastFilter',
  'SideMenuPage',
  'lastJobListChecksum',
  'callToSyncAction',
  'usePelmoraAPI',
  'distanceSliderValue',
  'stockFavorite',
  'lastStockListSelected',
  'UserRights',
];

/**
 * Puts what an earlier release leaves in the place of what this one keeps: a database whose tables are tied
 * together and lack what came later, and the settings in a database of their own.
 */
export function leaveToNewRelease(
  folder: string,
  data: string,
  platform: Platform,
  lastChange: string,
): void {
  const former = join(data, FOLDERS[platform]);
  const current = findDatabase(data, platform, 'VivorErUdo');
  const preferences = join(folder, 'preferences.json');
  mkdirSync(former, { recursive: true });
  leave(join(former, 'VivorErUdo'), (database) => {
    database.exec(`ATTACH '${current}' AS newer`);
    copyRows(database);
    database.exec(lastChange);
  });
  leave(join(former, '_ionicstorage'), (database) => {
    database.exec('CREATE TABLE _ionickv (id INTEGER PRIMARY KEY, key UNIQUE, value)');
    const insert = database.prepare('INSERT INTO _ionickv (key, value) VALUES (?, ?)');
    const texts = JSON.parse(readFileSync(preferences, 'utf8')) as Record<string, string>;
    for (const key of SETTINGS) if (texts[key]) insert.run(key, texts[key]);
  });
  rmSync(current);
  rmSync(preferences);
}

/** As when the process ended: what was written last stands in a file beside the database. */
function leave(file: string, write: (database: DatabaseSync) => void): void {
  const open = `${file}-open`;
  const database = new DatabaseSync(open, { enableForeignKeyConstraints: false });
  database.exec('PRAGMA journal_mode = WAL');
  write(database);
  for (const ending of ['', '-wal']) copyFileSync(open + ending, file + ending);
  database.close();
  rmSync(open);
}

function copyRows(database: DatabaseSync): void {
  for (const definition of released.tables) {
    database.exec(definition);
    const table = definition.split('"')[1];
    const columns = database.prepare(`SELECT name FROM pragma_table_info(?)`).all(table);
    const names = columns.map(({ name }) => `"${name}"`).join();
    database.exec(
      `INSERT OR REPLACE INTO "${table}" (${names}) SELECT ${names} FROM newer."${table}"`,
    );
  }
  database.exec(`
    CREATE TABLE migrations (id integer PRIMARY KEY, timestamp bigint, name varchar);
    INSERT INTO migrations SELECT * FROM newer.migrations
      WHERE timestamp <= (SELECT timestamp FROM newer.migrations WHERE name = '${released.lastMigration}')`);
}
