import type { QueryRunner } from 'typeorm';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { KeyValueStore } from '../device/key-value-store';
import { runBatch } from './batch';

type Step = (queryRunner: QueryRunner) => Promise<void> | void;

/** A column's name with its declared type, constraint and default as SQL has them. */
type ColumnDefinitions = Record<string, string>;

/** The columns with which most upgraded tables begin. */
export const baseColumns: ColumnDefinitions = {
  guid: 'varchar PRIMARY KEY NOT NULL',
  unitGuid: 'varchar NOT NULL',
  deleted: 'boolean NULL',
  baseUnitGuid: 'boolean NULL',
  modified: 'datetime NULL',
  retrieved: 'datetime NULL',
};

/** Every change tests first whether it was made, so that a migration that stopped half-way can run again. */
export const upgrade =
  (...steps: Step[]) =>
  async (queryRunner: QueryRunner): Promise<void> => {
    for (const step of steps) {
      await step(queryRunner);
    }
  };

/** Migrations only ever add, and nothing takes that back. */
export const noWayBack = (): Promise<void> => Promise.resolve();

export const log =
  (line: string): Step =>
  () =>
    console.log(line);

export const addColumns =
  (table: string, columns: ColumnDefinitions): Step =>
  async (queryRunner) => {
    for (const [column, definition] of Object.entries(columns)) {
      if (!(await queryRunner.hasColumn(table, column))) {
        await queryRunner.query(`ALTER TABLE ${table} ADD ${column} ${definition}`);
      }
    }
  };

/**
 * The server sends only rows that changed, so the others would never fill a column that came later. This is stored
 * at once: the start may end when the migration is done, and before anybody has read the flag.
 */
export const fetchEverythingAnew: Step = async () => {
  LocalStorageService.setFullSyncAfterUpgrade = true;
  await new KeyValueStore().set('fullSyncNextTime', true);
};

/** A column with the type of a number makes 12 of "0012", and only the server still knows what it was. */
export const keepTexts =
  (table: string, column: string): Step =>
  async (queryRunner) => {
    const numbers = await queryRunner.query(
      `SELECT name FROM pragma_table_info('${table}') WHERE name = '${column}' AND type = 'number'`,
    );
    if (numbers.length === 0) return;
    await fetchEverythingAnew(queryRunner);
    await runBatch(queryRunner.connection, [
      { sql: `ALTER TABLE "${table}" RENAME "${column}" TO "former"` },
      { sql: `ALTER TABLE "${table}" ADD "${column}" varchar` },
      { sql: `UPDATE "${table}" SET "${column}" = "former"` },
      { sql: `ALTER TABLE "${table}" DROP "former"` },
    ]);
  };

export const createTable =
  (table: string, columns: ColumnDefinitions, announce?: 'silently'): Step =>
  async (queryRunner) => {
    if (await queryRunner.hasTable(table)) {
      return;
    }
    if (announce !== 'silently') {
      console.log(`Creating table "${table}"`);
    }
    const definitions = Object.entries(columns).map((column) => column.join(' '));
    await queryRunner.query(`CREATE TABLE ${table} (${definitions.join(', ')})`);
  };

/** SQLite cannot change the constraints of a table: its rows move to one that has this key alone, all at once. */
export const keepOnlyKey =
  (table: string, key: string[]): Step =>
  async (queryRunner) => {
    const columns = (await queryRunner.query(
      `SELECT name, type, "notnull" AS required, dflt_value AS preset, pk FROM pragma_table_info('${table}')`,
    )) as { name: string; type: string; required: number; preset: string | null; pk: number }[];
    const uniques = await queryRunner.query(
      `SELECT name FROM pragma_index_list('${table}') WHERE origin = 'u'`,
    );
    const isDone = columns.every(({ name, pk }) => key.includes(name) === pk > 0);
    if (isDone && uniques.length === 0) return;
    const successor = `${table}_successor`;
    const definitions = columns.map(({ name, type, required, preset }) => {
      const isRequired = required || key.includes(name);
      return `"${name}" ${type}${isRequired ? ' NOT NULL' : ''}${preset === null ? '' : ` DEFAULT (${preset})`}`;
    });
    const hasKey = key.map((column) => `"${column}" IS NOT NULL`).join(' AND ');
    await runBatch(queryRunner.connection, [
      {
        sql: `CREATE TABLE "${successor}" (${definitions.join(', ')}, PRIMARY KEY (${key.join(', ')}))`,
      },
      { sql: `INSERT INTO "${successor}" SELECT * FROM "${table}" WHERE ${hasKey}` },
      { sql: `DROP TABLE "${table}"` },
      { sql: `ALTER TABLE "${successor}" RENAME TO "${table}"` },
    ]);
  };
