import type { DataSource, QueryRunner } from 'typeorm';
import { InOrder } from '../in-order';
import { memoryDriver } from './memory-driver';
import type { SqlStatement, SqlValue } from './sql';

interface DeviceRunner extends QueryRunner {
  connect(): Promise<import('@capacitor-community/sqlite').SQLiteDBConnection>;
}

/** Older devices' engines bind no more values than this in one statement. */
const BOUND_VALUES_LIMIT = 999;

/** After so many milliseconds a long batch lets a browser draw the screen. */
const LONGEST_WORK = 30;

/** The order of the statements that share a database in memory, by its one runner. */
const orders = new WeakMap<QueryRunner, InOrder>();

/** Later statements wait for a batch that pauses; none of them falls into its transaction. */
export function keepStatementsInOrder(connection: DataSource): void {
  const runner = connection.createQueryRunner();
  const order = new InOrder();
  const query = runner.query.bind(runner) as (...parameters: unknown[]) => Promise<unknown>;
  const queryInTurn = (...parameters: unknown[]) => order.run(() => query(...parameters));
  runner.query = queryInTurn as QueryRunner['query'];
  orders.set(runner, order);
}

/** Does something with the database itself when no statement is at work. */
export function betweenStatements<T>(connection: DataSource, step: () => T): Promise<T> {
  const order = orders.get(connection.createQueryRunner()) ?? new InOrder();
  return order.run(async () => step());
}

/**
 * Runs the statements in one transaction: all or nothing, with nothing between them.
 * Every other statement runs outside a transaction, since the whole app shares the connection.
 */
export async function runBatch(
  connection: DataSource,
  statements: readonly SqlStatement[],
): Promise<void> {
  const runner = connection.createQueryRunner();
  const order = orders.get(runner);
  if (order) {
    await order.run(() => runInMemory(connection, statements));
  } else {
    const set = statements.flatMap(forDevice);
    if (set.length > 0) await (await (runner as DeviceRunner).connect()).executeSet(set, true);
  }
}

async function runInMemory(connection: DataSource, statements: readonly SqlStatement[]) {
  const driver = memoryDriver(connection);
  const database = driver.databaseConnection;
  const pauseWhenDue = pauses();
  database.run('BEGIN');
  try {
    for (const { sql, rows = [[]] } of statements) {
      const prepared = database.prepare(sql);
      try {
        for (const row of rows) {
          prepared.run(row);
          const pause = pauseWhenDue();
          if (!pause) continue;
          // The database is not at rest: its image can wait.
          void driver.autoSave();
          await pause;
        }
      } finally {
        prepared.free();
      }
    }
    database.run('COMMIT');
  } catch (error) {
    database.run('ROLLBACK');
    throw error;
  }
  void driver.autoSave();
}

function pauses(): () => Promise<void> | undefined {
  let start = performance.now();
  return () => {
    if (performance.now() - start < LONGEST_WORK) return undefined;
    return new Promise((resolve) =>
      setTimeout(() => {
        start = performance.now();
        resolve();
      }),
    );
  };
}

/** Rows of an insert share statements, so that the text does not cross the bridge once per row. */
export function forDevice({
  sql,
  rows,
}: SqlStatement): { statement: string; values: SqlValue[] }[] {
  if (!rows) return [{ statement: sql, values: [] }];
  const group = /VALUES (\([?, ]+\))/.exec(sql)?.[1];
  if (!group) return rows.map((row) => unlikeList(sql, row));
  const rowsEach = Math.max(1, Math.floor(BOUND_VALUES_LIMIT / (rows[0]?.length || 1)));
  const statements = [];
  for (let start = 0; start < rows.length; start += rowsEach) {
    const part = rows.slice(start, start + rowsEach);
    statements.push(unlikeList(sql.replace(group, part.map(() => group).join(', ')), part.flat()));
  }
  return statements;
}

/** The plugin takes a first value that reads as a list for several rows: an unused one goes before it. */
function unlikeList(sql: string, values: SqlValue[]): { statement: string; values: SqlValue[] } {
  if (typeof values[0] !== 'string' || !values[0].trimStart().startsWith('[')) {
    return { statement: sql, values };
  }
  let position = 1;
  return { statement: sql.replace(/\?/g, () => `?${++position}`), values: [null, ...values] };
}
