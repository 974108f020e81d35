import type { DataSource } from 'typeorm';
import { runBatch } from './batch';
import { databaseIndexes } from './indexes';
import type { SqlValue } from './sql';

/** Every schema has this table, so a database without it is new. */
const FIRST_TABLE = 'license';

/** Creates all tables of the records in a new database, together or not at all. */
export async function createMissingSchema(connection: DataSource): Promise<void> {
  if (await connection.createQueryRunner().hasTable(FIRST_TABLE)) return;
  const { upQueries } = await connection.driver.createSchemaBuilder().log();
  await runBatch(
    connection,
    upQueries.map(({ query, parameters }) => ({
      sql: query,
      rows: parameters?.length ? [parameters as SqlValue[]] : undefined,
    })),
  );
}

/** Tables that former versions of the app have made demand values where today's records do not. */
export async function heedRequiredColumns(connection: DataSource): Promise<void> {
  const required = await connection.query<{ name: string }[]>(
    `SELECT "table".name || '.' || "column".name AS name
     FROM sqlite_master AS "table" JOIN pragma_table_info("table".name) AS "column"
     WHERE "table".type = 'table' AND "column"."notnull" = 1`,
  );
  const names = new Set(required.map(({ name }) => name));
  for (const { tableName, columns } of connection.entityMetadatas) {
    for (const column of columns) {
      if (names.has(`${tableName}.${column.databaseName}`)) column.isNullable = false;
    }
  }
}

/** An old database may lack a column whose migration failed; its index waits for the next start. */
export async function createMissingIndexes(connection: DataSource): Promise<void> {
  const columnsOfTables = await connection.query<{ name: string }[]>(
    `SELECT lower("table".name || '.' || "column".name) AS name
     FROM sqlite_master AS "table" JOIN pragma_table_info("table".name) AS "column"
     WHERE "table".type = 'table'`,
  );
  const present = new Set(columnsOfTables.map(({ name }) => name));
  await runBatch(
    connection,
    databaseIndexes
      .filter(({ table, columns }) =>
        columns.every((column) => present.has(`${table}.${column}`.toLowerCase())),
      )
      .map(({ table, columns }) => ({
        sql:
          `CREATE INDEX IF NOT EXISTS "${[table, ...columns].join('_')}" ` +
          `ON "${table}" (${columns.map((column) => `"${column}"`).join(', ')})`,
      })),
  );
}
