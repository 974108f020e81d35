import { CapacitorSQLite, SQLiteConnection } from '@capacitor-community/sqlite';
import initSqlJs, { type Database, type SqlJsStatic } from 'sql.js';
import { DataSource, type MigrationInterface } from 'typeorm';
import { keepColumnValues } from './column-values';
import { DatabaseImage } from './database-image';
import { migrationObjects } from './migrations';
import { EntityDatabaseObject } from './records';

const DATABASE_NAME = 'VivorErUdo';

export interface SchemaOptions {
  entities: (new () => object)[];
  migrations: (new () => MigrationInterface)[];
}

const currentSchema: SchemaOptions = {
  entities: EntityDatabaseObject,
  migrations: migrationObjects,
};

/** The device's own SQLite file. */
export async function openDeviceDatabase(): Promise<DataSource> {
  const connection = new DataSource({
    type: 'capacitor',
    driver: new SQLiteConnection(CapacitorSQLite),
    database: DATABASE_NAME,
    ...currentSchema,
  });
  keepColumnValues(connection);
  return connection.initialize();
}

/** A database in memory whose image the browser keeps between visits. */
export async function openBrowserDatabase(): Promise<DataSource> {
  const image = new DatabaseImage(DATABASE_NAME);
  const engine = await initSqlJs({ locateFile: () => 'assets/sql-wasm-browser.wasm' });
  const connection = await openMemoryDatabase(engine, currentSchema, await image.load());
  const driver = connection.driver as unknown as {
    databaseConnection: Database;
    autoSave: () => Promise<void>;
  };
  image.follow(() => exportImage(driver.databaseConnection));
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
  return connection.initialize();
}

/** Exporting reopens the database, which forgets whether foreign keys are checked. */
function exportImage(database: Database): Uint8Array {
  const checked = database.exec('PRAGMA foreign_keys')[0].values[0][0];
  const bytes = database.export();
  database.run(`PRAGMA foreign_keys = ${checked}`);
  return bytes;
}
