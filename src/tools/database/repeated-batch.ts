import type { DataSource } from 'typeorm';
import { runBatch } from './batch';
import { Fingerprint } from './fingerprint';
import { statement, type SqlStatement } from './sql';

/** It lives as long as the connection, and is in no image and no backup. */
const LAST = 'lastBatch';

/**
 * Like `runBatch`, for what most runs bring again, and for a device, where millions of characters would cross the
 * bridge only to be found equal. A browser has none, and would save its image anew for the watching.
 */
export function runUnlessRepeated(
  connection: DataSource,
  statements: readonly SqlStatement[],
  isSettled: string,
): Promise<void> {
  const isOnDevice = connection.options.type === 'capacitor';
  return isOnDevice
    ? runWatched(connection, statements, isSettled)
    : runBatch(connection, statements);
}

/**
 * Leaves out what has run last when no table that the statements name has changed since. The database itself
 * watches them, whoever changes them. `isSettled` is the condition under which the same statements, run once
 * more, change nothing.
 */
export async function runWatched(
  connection: DataSource,
  statements: readonly SqlStatement[],
  isSettled: string,
): Promise<void> {
  try {
    await runBatch(connection, [
      { sql: `CREATE TEMP TABLE IF NOT EXISTS ${LAST} (fingerprint TEXT)` },
      ...findTables(connection, statements).flatMap(watch),
    ]);
  } catch {
    // It only saves time.
    return runBatch(connection, statements);
  }
  const fingerprint = describe(statements);
  const [last] = await connection.query<{ fingerprint: string }[]>(`SELECT * FROM ${LAST}`);
  if (last?.fingerprint === fingerprint) return;
  await runBatch(connection, [
    ...statements,
    { sql: `DELETE FROM ${LAST}` },
    statement(`INSERT INTO ${LAST} SELECT ? WHERE ${isSettled}`, fingerprint),
  ]);
}

function findTables({ entityMetadatas }: DataSource, statements: readonly SqlStatement[]) {
  const words = new Set(statements.flatMap(({ sql }) => sql.match(/\w+/g) ?? []));
  return entityMetadatas.map(({ tableName }) => tableName).filter((name) => words.has(name));
}

function watch(table: string): SqlStatement[] {
  return ['INSERT', 'UPDATE', 'DELETE'].map((change) => ({
    sql:
      `CREATE TEMP TRIGGER IF NOT EXISTS ${table}_${change} AFTER ${change} ON main."${table}" ` +
      `BEGIN DELETE FROM ${LAST}; END`,
  }));
}

function describe(statements: readonly SqlStatement[]): string {
  const fingerprint = new Fingerprint();
  for (const { sql, rows = [] } of statements) {
    fingerprint.add(sql);
    for (const row of rows) fingerprint.add(JSON.stringify(row));
  }
  return fingerprint.toString();
}
