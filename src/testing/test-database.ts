import initSqlJs from 'sql.js';
import type { DataSource } from 'typeorm';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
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

/** Reads and writes rows as no service would. */
export function query<Row = Record<string, string | number>>(
  sql: string,
  values?: unknown[],
): Promise<Row[]> {
  return BaseDatabaseEntity.connection.query(sql, values);
}
