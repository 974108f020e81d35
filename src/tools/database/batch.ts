import type { DataSource, QueryRunner } from 'typeorm';
import type { SqlStatement, SqlValue } from './sql';

interface BrowserRunner extends QueryRunner {
  driver: { databaseConnection: import('sql.js').Database; autoSave(): Promise<void> };
}

interface DeviceRunner extends QueryRunner {
  connect(): Promise<import('@capacitor-community/sqlite').SQLiteDBConnection>;
}

/** Older devices' engines bind no more values than this in one statement. */
const BOUND_VALUES_LIMIT = 999;

/**
 * Runs the statements in one transaction: all or nothing, with nothing between them.
 * Every other statement runs outside a transaction, since the whole app shares the connection.
 */
export async function runBatch(
  connection: DataSource,
  statements: readonly SqlStatement[],
): Promise<void> {
  const runner = connection.createQueryRunner();
  if (connection.options.type === 'capacitor') {
    const set = statements.flatMap(forDevice);
    if (set.length > 0) await (await (runner as DeviceRunner).connect()).executeSet(set, true);
  } else {
    // Single statements wait here too: without it a batch would overtake those handed over before it.
    await runner.broadcaster.broadcast('BeforeQuery', 'BEGIN', []);
    runInBrowser(runner as BrowserRunner, statements);
  }
}

function runInBrowser({ driver }: BrowserRunner, statements: readonly SqlStatement[]): void {
  const database = driver.databaseConnection;
  database.run('BEGIN');
  try {
    for (const { sql, rows } of statements) {
      if (!rows) {
        database.run(sql);
        continue;
      }
      const prepared = database.prepare(sql);
      try {
        for (const row of rows) prepared.run(row);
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
