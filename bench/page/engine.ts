/*
 * Gives the measurements direct access to the SQLite engine under the app: plain queries, swapping
 * the whole database for an image, and a writer that copies rows with as little work as possible.
 * `BareWriter` reads its rows and schema from the live engine when constructed, so the tables must
 * be filled by then.
 */
import type { Database, SqlValue } from 'sql.js';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { keepPagesAtHand, openWithRoom } from '@/tools/database/connections';
import { IndexedStore } from '@/tools/device/indexed-store';
import { memoryDriver } from '@/tools/database/memory-driver';

interface StoredRows {
  table: string;
  rows: SqlValue[][];
}

/** The engine beneath the app's own layers. */
export const engine = () => memoryDriver(BaseDatabaseEntity.connection).databaseConnection;

/**
 * Gives the rows of the first result; `exec` returns no result at all when nothing matches, hence
 * the empty list.
 */
export const select = (sql: string, ...values: SqlValue[]): SqlValue[][] =>
  engine().exec(sql, values)[0]?.values ?? [];

export async function restore(image: Uint8Array): Promise<void> {
  engine().close();
  await BaseDatabaseEntity.connection.sqljsManager.loadDatabase(image);
  // `engine()` is asked anew, because the one closed above is no longer in use.
  keepPagesAtHand(engine());
}

/**
 * Writes what the tables hold now into an empty database of the same schema, and keeps its image: the
 * least that it costs.
 */
export class BareWriter {
  private readonly stored: StoredRows[];
  private readonly database: Database;

  constructor(tables = selectSchema('name', `AND type = 'table'`)) {
    this.stored = tables
      .map((table) => ({ table, rows: select(`SELECT * FROM "${table}"`) }))
      .filter(({ rows }) => rows.length > 0);
    // `Database` is imported as a type only, so the class itself comes from the live engine.
    const empty = new (engine().constructor as new () => Database)();
    for (const sql of selectSchema('sql')) empty.run(sql);
    this.database = openWithRoom(empty, empty.export());
    empty.close();
    keepPagesAtHand(this.database);
  }

  async write(): Promise<void> {
    this.database.run('BEGIN');
    for (const { table, rows } of this.stored) {
      // Tables without rows were dropped in the constructor, so `rows[0]` exists; three columns
      // give `?,?,?`.
      const places = rows[0].map(() => '?').join();
      const insert = this.database.prepare(`INSERT INTO "${table}" VALUES (${places})`);
      for (const row of rows) insert.run(row);
      insert.free();
    }
    this.database.run('COMMIT');
    const image = this.database.export() as Uint8Array<ArrayBuffer>;
    // Closed for good: a second `write` needs a new writer.
    this.database.close();
    await new IndexedStore('databases').set('bare', new Blob([image]));
  }
}

function selectSchema(column: string, condition = ''): string[] {
  // Indexes that SQLite makes for a constraint have no `sql`; creating their table brings them
  // back.
  const own = `sql IS NOT NULL AND name NOT LIKE 'sqlite_%' ${condition}`;
  return select(`SELECT ${column} FROM sqlite_master WHERE ${own}`).map(String);
}
