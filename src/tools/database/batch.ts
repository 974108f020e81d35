import type { DataSource, QueryRunner } from 'typeorm';
import { Subject } from 'rxjs';
import { InOrder } from '../in-order';
import { runOnDevice } from './device-batch';
import { memoryDriver } from './memory-driver';
import type { SqlStatement } from './sql';

/** After so many milliseconds a long batch lets a browser draw the screen. */
const LONGEST_WORK = 30;

/** How much of a long batch is stored, from 0 to 1. */
export const batchProgress = new Subject<number>();

/** The order of the statements that share a database, by its one runner. */
const orders = new WeakMap<QueryRunner, InOrder>();

/** Later statements wait for a batch that takes several steps; none of them falls into its transaction. */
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
  return inTurn(connection.createQueryRunner(), async () => step());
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
  const isOnDevice = connection.options.type === 'capacitor';
  const total = statements.reduce((sum, { rows }) => sum + (rows?.length ?? 1), 0);
  const tell = (done: number) => batchProgress.next(done / total);
  await inTurn(runner, () =>
    isOnDevice ? runOnDevice(runner, statements, tell) : runInMemory(connection, statements, tell),
  );
}

function inTurn<T>(runner: QueryRunner, step: () => Promise<T>): Promise<T> {
  return (orders.get(runner) ?? new InOrder()).run(step);
}

async function runInMemory(
  connection: DataSource,
  statements: readonly SqlStatement[],
  tell: (done: number) => void,
) {
  const driver = memoryDriver(connection);
  const database = driver.databaseConnection;
  const pauseWhenDue = pauses();
  let done = 0;
  database.run('BEGIN');
  try {
    for (const { sql, rows = [[]] } of statements) {
      const prepared = database.prepare(sql);
      try {
        for (const row of rows) {
          prepared.run(row);
          done++;
          const pause = pauseWhenDue();
          if (!pause) continue;
          tell(done);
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
