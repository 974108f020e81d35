import initSqlJs from 'sql.js';
import type { DataSource } from 'typeorm';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { openMemoryDatabase } from '@/tools/database/connections';
import { createMissingIndexes, createMissingSchema } from '@/tools/database/schema';

/** A new, empty database with the current schema, shared with the table services. */
export async function openTestDatabase(): Promise<DataSource> {
  const connection = await openMemoryDatabase(await initSqlJs());
  BaseDatabaseEntity.connection = connection;
  await createMissingSchema(connection);
  await createMissingIndexes(connection);
  return connection;
}
