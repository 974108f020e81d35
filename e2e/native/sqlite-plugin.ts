import { join } from 'node:path';
import { DatabaseSync, type SQLInputValue } from 'node:sqlite';

type Row = Record<string, unknown>;

interface Statement {
  statement: string;
  values: unknown[];
}

export interface SqliteOptions {
  database: string;
  statement?: string;
  statements?: string;
  values?: unknown[];
  set?: Statement[];
  transaction?: boolean;
  dbNames?: string[];
}

/**
 * The SQLite plugin as it answers on Android. It belongs to the app's process: a connection, with a
 * transaction that is open on it, outlives the page.
 */
export class SqlitePlugin {
  private readonly connections = new Map<string, DatabaseSync>();
  private readonly folder: string;

  constructor(folder: string) {
    this.folder = folder;
  }

  /** The process ends, and what was not committed is lost. */
  die(): void {
    for (const database of this.connections.values()) if (database.isOpen) database.close();
    this.connections.clear();
  }

  createConnection({ database }: SqliteOptions) {
    if (this.connections.has(database)) throw new Error(`Connection ${database} already exists`);
    const file = join(this.folder, `${database}SQLite.db`);
    this.connections.set(database, new DatabaseSync(file, { open: false }));
  }

  checkConnectionsConsistency({ dbNames = [] }: SqliteOptions) {
    const known = dbNames.length > 0 && dbNames.every((name) => this.connections.has(name));
    if (!known) this.die();
    return { result: known };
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
    const rows = prepared.all(...values.map(toBound)) as unknown as unknown[][];
    return { values: rows.map((row): Row => Object.fromEntries(names.map((n, i) => [n, row[i]]))) };
  }

  execute({ database, statements = '', transaction = true }: SqliteOptions) {
    return this.change(database, transaction, (connection) => connection.exec(statements));
  }

  run({ database, statement = '', values = [], transaction = true }: SqliteOptions) {
    return this.change(database, transaction, (connection) => step(connection, statement, values));
  }

  executeSet({ database, set = [], transaction = true }: SqliteOptions) {
    if (set.length === 0) throw new Error('Must provide a non-empty set of SQL statements');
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

  private change(name: string, transaction: boolean, work: (connection: DatabaseSync) => void) {
    const connection = this.find(name);
    const count = () => Object.values(connection.prepare('SELECT total_changes()').get()!)[0];
    const before = Number(count());
    if (transaction) this.begin(connection);
    try {
      work(connection);
      if (transaction) connection.exec('COMMIT');
    } finally {
      if (transaction && connection.isTransaction) connection.exec('ROLLBACK');
    }
    return { changes: { changes: Number(count()) - before, lastId: 0, values: [] } };
  }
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
