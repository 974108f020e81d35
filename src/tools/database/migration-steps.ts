import type { QueryRunner } from 'typeorm';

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
