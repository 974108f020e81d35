import { existsSync, mkdirSync, readdirSync, renameSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync, type SQLInputValue } from 'node:sqlite';
import type { Platform } from './bridge.ts';

type Row = Record<string, unknown>;

interface Statement {
  statement: string;
  values: unknown[];
}

interface SqliteOptions {
  database: string;
  statement?: string;
  statements?: string;
  values?: unknown[];
  set?: Statement[];
  transaction?: boolean;
  dbNames?: string[];
  folderPath?: string;
  path?: string;
  dbNameList?: string[];
}

/** Where the databases lie: in the folder that the app's configuration names, and on Android always in one. */
const FOLDERS = { android: 'databases', ios: 'Library/CapacitorDatabase' };
const DEFAULT_FOLDERS = { android: 'databases', ios: 'Documents' };

/**
 * The SQLite plugin. It belongs to the app's process: a connection, with a
 * transaction that is open on it, outlives the page.
 */
export class SqlitePlugin {
  private readonly connections = new Map<string, DatabaseSync>();
  private readonly data: string;
  private readonly platform: Platform;
  private readonly hasRoom: () => boolean;

  constructor(data: string, platform: Platform, hasRoom: () => boolean) {
    this.data = data;
    this.platform = platform;
    this.hasRoom = hasRoom;
    mkdirSync(join(data, FOLDERS[platform]), { recursive: true });
  }

  /** The process ends, and what was not committed is lost. */
  die(): void {
    for (const database of this.connections.values()) if (database.isOpen) database.close();
    this.connections.clear();
  }

  createConnection({ database }: SqliteOptions) {
    if (this.connections.has(database)) throw new Error(`Connection ${database} already exists`);
    this.connections.set(database, new DatabaseSync(this.fileOf(database), { open: false }));
  }

  isDatabase({ database }: SqliteOptions) {
    return { result: existsSync(this.fileOf(database)) };
  }

  /** Databases that other plugins have made, and all else that lies there. */
  getMigratableDbList({ folderPath = 'default' }: SqliteOptions) {
    const folder = this.folderOf(folderPath);
    const values = readdirSync(folder).filter((name) => !name.includes('SQLite'));
    if (values.length === 0 && this.platform === 'android')
      throw new Error('No databases available ');
    return { values };
  }

  /** What lies at the new place is lost. */
  moveDatabasesAndAddSuffix({ folderPath = 'default', dbNameList = [] }: SqliteOptions) {
    const folder = this.folderOf(folderPath);
    for (const name of readdirSync(folder)) {
      if (dbNameList.includes(name)) renameSync(join(folder, name), this.fileOf(name));
    }
  }

  getNCDatabasePath({ path = '', database }: SqliteOptions) {
    return { path: join(this.folderOf(path), database) };
  }

  private fileOf(database: string): string {
    return findDatabase(this.data, this.platform, database);
  }

  private folderOf(folderPath: string): string {
    const folder = join(
      this.data,
      folderPath === 'default' ? DEFAULT_FOLDERS[this.platform] : folderPath,
    );
    if (!existsSync(folder)) throw new Error(`Folder ${folder} does not exist`);
    return folder;
  }

  checkConnectionsConsistency({ dbNames = [] }: SqliteOptions) {
    const known = dbNames.length > 0 && dbNames.every((name) => this.connections.has(name));
    if (!known) this.die();
    return { result: known };
  }

  closeConnection({ database }: SqliteOptions) {
    const connection = this.connections.get(database);
    if (!connection) throw new Error(`No available connection for database ${database}`);
    if (connection.isOpen) connection.close();
    this.connections.delete(database);
  }

  open({ database }: SqliteOptions) {
    const connection = this.connections.get(database);
    if (!connection) throw new Error(`No available connection for database ${database}`);
    if (!connection.isOpen) connection.open();
  }

  beginTransaction({ database }: SqliteOptions) {
    this.begin(this.find(database));
    return { changes: { changes: 0 } };
  }

  commitTransaction({ database }: SqliteOptions) {
    const connection = this.find(database);
    if (!connection.isTransaction) throw new Error('No transaction active');
    connection.exec('COMMIT');
    return { changes: { changes: 0 } };
  }

  rollbackTransaction({ database }: SqliteOptions) {
    const connection = this.find(database);
    if (connection.isTransaction) connection.exec('ROLLBACK');
    return { changes: { changes: 0 } };
  }

  /** Of two columns with one name, the last gives its value to both. */
  query({ database, statement = '', values = [] }: SqliteOptions) {
    const prepared = this.find(database).prepare(statement);
    const names = prepared.columns().map(({ name }) => name);
    prepared.setReturnArrays(true);
    const found = prepared.all(...values.map(toBound)) as unknown as unknown[][];
    const rows = found.map((row): Row => Object.fromEntries(names.map((n, i) => [n, row[i]])));
    // An iPhone loses the columns' order, and tells it in a row of its own.
    const isOrderLost = this.platform === 'ios' && rows.length > 0;
    return { values: isOrderLost ? [{ ios_columns: names }, ...rows] : rows };
  }

  execute({ database, statements = '', transaction = true }: SqliteOptions) {
    return this.change(database, transaction, (connection) => connection.exec(statements));
  }

  run({ database, statement = '', values = [], transaction = true }: SqliteOptions) {
    return this.change(database, transaction, (connection) => step(connection, statement, values));
  }

  executeSet({ database, set = [], transaction = true }: SqliteOptions) {
    if (set.length === 0) throw new Error('Must provide a non-empty set of SQL statements');
    const keys = set.flatMap((each) => Object.keys(each));
    if (this.platform === 'android' && keys.some((key) => !/^(statement|values)$/.test(key)))
      throw new Error('Must provide a set as Array of {statement,values}');
    return this.change(database, transaction, (connection) => {
      for (const { statement, values } of set) step(connection, statement, values);
    });
  }

  private find(name: string): DatabaseSync {
    const connection = this.connections.get(name);
    if (!connection) throw new Error(`No available connection for database ${name}`);
    if (!connection.isOpen) throw new Error(`database ${name} not opened`);
    return connection;
  }

  private begin(connection: DatabaseSync) {
    if (connection.isTransaction) throw new Error('Already in transaction');
    connection.exec('BEGIN EXCLUSIVE');
  }

  /** The engine takes the whole transaction back by itself, and then the plugin tries to do so. */
  private runFull(connection: DatabaseSync, transaction: boolean): never {
    if (connection.isTransaction) connection.exec('ROLLBACK');
    const reason = 'database or disk is full';
    if (!transaction) throw new Error(reason);
    const consequence = 'cannot rollback - no transaction is active';
    // Android's hands over what failed last.
    throw new Error(this.platform === 'ios' ? `rollback: ${consequence} ${reason}` : consequence);
  }

  private change(name: string, transaction: boolean, work: (connection: DatabaseSync) => void) {
    const connection = this.find(name);
    const count = () => Object.values(connection.prepare('SELECT total_changes()').get()!)[0];
    const before = Number(count());
    if (transaction) this.begin(connection);
    try {
      work(connection);
      if (!this.hasRoom()) this.runFull(connection, transaction);
      if (transaction) connection.exec('COMMIT');
    } finally {
      if (transaction && connection.isTransaction) connection.exec('ROLLBACK');
    }
    return { changes: { changes: Number(count()) - before, lastId: 0, values: [] } };
  }
}

export function findDatabase(data: string, platform: Platform, name: string): string {
  return join(data, FOLDERS[platform], `${name}SQLite.db`);
}

function step(connection: DatabaseSync, sql: string, values: unknown[]) {
  // The plugin writes such rows as text into the statement, and cuts off what a statement returns.
  if (Array.isArray(values[0])) throw new Error('Rows as lists are not sent by this app.');
  if (/\)\s*returning\b/i.test(sql)) throw new Error('The plugin knows no RETURNING.');
  connection.prepare(sql).run(...values.map(toBound));
}

/** The numbers of a message come as whole ones where they can, and the engine binds no other types. */
function toBound(value: unknown): SQLInputValue {
  if (value === null || value === undefined) return null;
  if (typeof value === 'boolean') return Number(value);
  if (typeof value === 'number') return Number.isSafeInteger(value) ? BigInt(value) : value;
  if (typeof value === 'string') return value;
  throw new Error(`Cannot bind ${JSON.stringify(value)}`);
}
