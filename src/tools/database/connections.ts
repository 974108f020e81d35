import { CapacitorSQLite, SQLiteConnection } from '@capacitor-community/sqlite';
import initSqlJs, { type Database, type SqlJsStatic, type SqlValue } from 'sql.js';
import { DataSource, type MigrationInterface } from 'typeorm';
import { OpenElsewhereError } from '@/errors/open-elsewhere-error';
import { takeOverFormerDatabase } from '../device/former-database';
import { takeOverFormerSettings } from '../device/former-settings';
import { becomeOnlyPage } from '../device/only-page';
import { betweenStatements, keepStatementsInOrder } from './batch';
import { keepColumnValues } from './column-values';
import { DatabaseImage } from './database-image';
import { memoryDriver } from './memory-driver';
import { migrationObjects } from './migrations';
import { EntityDatabaseObject } from './records';

const DATABASE_NAME = 'VivorErUdo';
/** More than all the data of a large unit takes. */
const ROOM = 256 * 2 ** 20;

export interface SchemaOptions {
  entities: (new () => object)[];
  migrations: (new () => MigrationInterface)[];
}

const currentSchema: SchemaOptions = {
  entities: EntityDatabaseObject,
  migrations: migrationObjects,
};

/** How often each browser database has been opened: the count of its changes begins anew each time. */
const openings = new WeakMap<DataSource, number>();

/** The device's own SQLite file. */
export async function openDeviceDatabase(): Promise<DataSource> {
  const driver = new SQLiteConnection(CapacitorSQLite);
  await closeFormerConnection(driver);
  await takeOverFormerDatabase(DATABASE_NAME);
  await takeOverFormerSettings(driver).catch((error: unknown) =>
    console.warn('The settings of an earlier release cannot be read; they begin anew.', error),
  );
  const connection = new DataSource({
    type: 'capacitor',
    driver,
    database: DATABASE_NAME,
    ...currentSchema,
  });
  keepColumnValues(connection);
  await connection.initialize();
  keepStatementsInOrder(connection);
  await checkForeignKeys(connection, false);
  return connection;
}

/**
 * Only a run leaves the keys unchecked, and by that a browser's image knows of it. On devices they are never checked:
 * earlier releases have tied the tables together there, and this one stores records in any order.
 */
export async function checkForeignKeys(connection: DataSource, enabled: boolean): Promise<void> {
  const isChecked = enabled && connection.options.type !== 'capacitor';
  await connection.query(`PRAGMA foreign_keys = ${isChecked ? 'ON' : 'OFF'}`);
}

/**
 * The system may load the page anew while the app's process lives on: the former page's connection is
 * still open then, perhaps in the middle of a batch.
 */
async function closeFormerConnection(driver: SQLiteConnection): Promise<void> {
  await CapacitorSQLite.rollbackTransaction({ database: DATABASE_NAME }).catch(() => undefined);
  await driver.checkConnectionsConsistency();
}

/** A database in memory whose image the browser keeps between visits. */
export async function openBrowserDatabase(): Promise<DataSource> {
  if (!(await becomeOnlyPage(DATABASE_NAME))) throw new OpenElsewhereError();
  const image = new DatabaseImage(DATABASE_NAME);
  const [engine, bytes] = await Promise.all([
    initSqlJs({ locateFile: () => 'assets/sql-wasm-browser.wasm' }),
    image.load(),
  ]);
  const connection = await openMemoryDatabase(engine, currentSchema, bytes && handOver(bytes));
  const driver = memoryDriver(connection);
  openings.set(connection, 1);
  image.follow(
    stateOf(connection),
    (savedState) =>
      betweenStatements(connection, () => {
        if (stateOf(connection) === savedState) return undefined;
        return {
          bytes: driver.databaseConnection.export() as Uint8Array<ArrayBuffer>,
          state: stateOf(connection),
        };
      }),
    // A run is at work.
    () => !checksKeys(driver.databaseConnection),
  );
  driver.autoSave = async () => image.changed();
  return connection;
}

export async function openMemoryDatabase(
  engine: SqlJsStatic,
  schema: SchemaOptions = currentSchema,
  bytes?: Uint8Array,
): Promise<DataSource> {
  const connection = new DataSource({
    type: 'sqljs',
    driver: async () => engine,
    database: bytes,
    autoSave: false,
    ...schema,
  });
  keepColumnValues(connection);
  await connection.initialize();
  keepStatementsInOrder(connection);
  keepPagesAtHand(memoryDriver(connection).databaseConnection);
  return connection;
}

/**
 * Before very much is written in a browser. Workaround (sql.js 1.17): its file in memory grows in small steps and is
 * copied at each. Without this, the first run takes longer.
 */
export async function reserveRoom(connection: DataSource): Promise<void> {
  const opened = openings.get(connection);
  if (!opened) return;
  const driver = memoryDriver(connection);
  await betweenStatements(connection, () => {
    const small = driver.databaseConnection;
    driver.databaseConnection = openWithRoom(small, small.export());
    driver.databaseConnection.run(`PRAGMA foreign_keys = ${checksKeys(small)}`);
    keepPagesAtHand(driver.databaseConnection);
    small.close();
    openings.set(connection, opened + 1);
  });
}

/** Only the part of the room that is written to takes memory. */
export function openWithRoom({ constructor }: Database, image: Uint8Array): Database {
  const room = new Uint8Array(Math.max(ROOM, 2 * image.length));
  room.set(image);
  return new (constructor as new (image: Uint8Array) => Database)(handOver(room));
}

/** Workaround (sql.js 1.17): it copies the bytes that it opens. Without this, unused room takes memory, too. */
function handOver(bytes: Uint8Array): Uint8Array {
  bytes.slice = () => bytes as Uint8Array<ArrayBuffer>;
  return bytes;
}

/** Another text after every change. Many statements change nothing, as those of most starts do. */
function stateOf(connection: DataSource): string {
  const database = memoryDriver(connection).databaseConnection;
  const [rows, schema] = database.exec('SELECT total_changes(); PRAGMA schema_version');
  return `${openings.get(connection)} ${rows.values[0][0]} ${schema.values[0][0]}`;
}

function checksKeys(database: Database): SqlValue {
  return database.exec('PRAGMA foreign_keys')[0].values[0][0];
}

/**
 * The files of a database in memory are simulated: every page that goes there or comes back is copied.
 * With a journal file and few pages at hand, a large write takes several times as long.
 */
export function keepPagesAtHand(database: Database): void {
  database.exec('PRAGMA journal_mode = MEMORY; PRAGMA cache_size = -8192');
}
