import initSqlJs from 'sql.js';
import type { DataSource } from 'typeorm';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { betweenStatements } from '@/tools/database/batch';
import { openMemoryDatabase } from '@/tools/database/connections';
import { createMissingIndexes, createMissingSchema } from '@/tools/database/schema';

const engine = initSqlJs();

/**
 * A database with the current schema, shared with the table services: a new, empty one, or the one of
 * which `image` was taken.
 */
export async function openTestDatabase(image?: Uint8Array): Promise<DataSource> {
  const connection = await openMemoryDatabase(await engine, undefined, image);
  BaseDatabaseEntity.connection = connection;
  await createMissingSchema(connection);
  await createMissingIndexes(connection);
  return connection;
}

/** From now on whatever else is due happens while a statement is on its way, as on a phone. */
export function answerLater(): void {
  const { connection } = BaseDatabaseEntity;
  const createQueryRunner = connection.createQueryRunner.bind(connection);
  const takeTurn: typeof createQueryRunner = (mode) => {
    connection.createQueryRunner = createQueryRunner;
    void betweenStatements(connection, () => new Promise((resolve) => setImmediate(resolve)));
    connection.createQueryRunner = takeTurn;
    return createQueryRunner(mode);
  };
  connection.createQueryRunner = takeTurn;
}

/** Reads and writes rows as no service would. */
export function query<Row = Record<string, string | number>>(
  sql: string,
  values?: unknown[],
): Promise<Row[]> {
  return BaseDatabaseEntity.connection.query(sql, values);
}
