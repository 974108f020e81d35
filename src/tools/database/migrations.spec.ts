import initSqlJs from 'sql.js';
import type { DataSource } from 'typeorm';
import { SupplierItemNumbersAsTexts1767657600000 } from '@/assets/migration/1767657600000-SupplierItemNumbersAsTexts';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import released from '@/testing/released-schema.json';
import { KeyValueStore } from '../device/key-value-store';
import { checkForeignKeys, openMemoryDatabase } from './connections';
import { migrationObjects } from './migrations';
import { createMissingSchema } from './schema';

/** What the first release had of the tables that later ones extend. */
const firstTables = [
  'changeLog',
  'component',
  'item',
  'itemWarehouse',
  'job',
  'jobDocumentLink',
  'jobGroup',
  'jobHistory',
  'jobHistoryItem',
  'jobHistoryPicture',
  'jobJobGroup',
  'jobProcedureDocumentLink',
  'kolvaneForm',
  'kolvaneFormSignature',
  'options',
];

const names: string[] = migrationObjects.map((migration) => new migration().name);

describe('migrations', () => {
  let connection: DataSource;

  beforeEach(async () => {
    vi.spyOn(console, 'log').mockReturnValue();
    LocalStorageService.setFullSyncAfterUpgrade = false;
    connection = await openMemoryDatabase(await initSqlJs());
  });

  afterEach(async () => {
    vi.restoreAllMocks();
    LocalStorageService.setFullSyncAfterUpgrade = false;
    await connection.destroy();
  });

  const migrate = () => connection.runMigrations({ transaction: 'none' });

  async function storedColumns(): Promise<string[]> {
    const rows = await connection.query<{ name: string }[]>(
      `SELECT t.name || '.' || c.name AS name FROM sqlite_master t, pragma_table_info(t.name) c
       WHERE t.type = 'table' AND t.name NOT IN ('migrations', 'sqlite_sequence')`,
    );
    return rows.map(({ name }) => name);
  }

  async function recordedMigrations(): Promise<string[]> {
    const rows = await connection.query<{ name: string }[]>(
      'SELECT name FROM migrations ORDER BY id',
    );
    return rows.map(({ name }) => name);
  }

  async function createFirstTables(): Promise<void> {
    for (const table of firstTables) {
      await connection.query(`CREATE TABLE ${table} (guid varchar PRIMARY KEY NOT NULL)`);
      await connection.query(`INSERT INTO ${table} VALUES ('old')`);
    }
  }

  it('find all that they would add in a new database but one column that no record declares', async () => {
    await createMissingSchema(connection);
    const before = new Set(await storedColumns());

    await migrate();

    const added = (await storedColumns()).filter((column) => !before.has(column));
    expect(added).toEqual(['jobGroup.availableInApp']);
    expect(await recordedMigrations()).toEqual(names);
    expect(LocalStorageService.setFullSyncAfterUpgrade).toBe(true);
    expect(await migrate()).toEqual([]);
  });

  it('bring the database of the first release to what the records need', async () => {
    await createFirstTables();

    await migrate();

    expect(await recordedMigrations()).toEqual(names);
    const stored = new Set((await storedColumns()).map((column) => column.toLowerCase()));
    const missing = connection.entityMetadatas
      .filter(({ tableName }) => stored.has(`${tableName}.guid`.toLowerCase()))
      .filter(({ tableName }) => !firstTables.includes(tableName))
      .flatMap(({ columns, tableName }) => columns.map((c) => `${tableName}.${c.databaseName}`))
      .filter((column) => !stored.has(column.toLowerCase()));
    expect(missing).toEqual([]);

    const [oldOptions] = await connection.query('SELECT * FROM options');
    expect(oldOptions).toMatchObject({
      kolvaneAppShowDocuments: 1,
      kolvaneAppShowRemarks: 0,
      defaultImageQuality: 80,
      jobCopyTextToRemarkOnHistory: null,
    });
  });

  /** After a release, its schema and its last migration take the place of those in `released-schema.json`. */
  it('bring the database of the last release to what a new one has', async () => {
    const describeColumns = () =>
      connection.query(
        `SELECT concat_ws(' ', t.name, c.name, c.type, iif(c."notnull", 'NOT NULL', NULL), iif(c.pk, 'KEY', NULL)) AS column
         FROM sqlite_master t, pragma_table_info(t.name) c
         WHERE t.type = 'table' AND t.name NOT IN ('migrations', 'sqlite_sequence') ORDER BY 1`,
      );
    await createMissingSchema(connection);
    await migrate();
    const declared = await describeColumns();
    await connection.destroy();

    connection = await openMemoryDatabase(await initSqlJs());
    await checkForeignKeys(connection, false);
    for (const table of released.tables) await connection.query(table);
    await connection.query(`INSERT INTO job (guid, jobHistoryGuid) VALUES ('waiting', 'work')`);
    await connection.query(`INSERT INTO job_job_lists_job_list VALUES ('waiting', 'list')`);
    await connection.query('CREATE TABLE migrations (id integer PRIMARY KEY, timestamp, name)');
    for (const name of names.slice(0, names.indexOf(released.lastMigration) + 1)) {
      await connection.query('INSERT INTO migrations (timestamp, name) VALUES (?, ?)', [
        Number(name.slice(-13)),
        name,
      ]);
    }
    await migrate();

    expect(await describeColumns()).toEqual(declared);
    await connection.query(`INSERT INTO job (guid, jobHistoryGuid) VALUES ('copy', 'work')`);
    expect(await connection.query('SELECT guid, createdOnClient FROM job')).toEqual([
      { guid: 'waiting', createdOnClient: 0 },
      { guid: 'copy', createdOnClient: 0 },
    ]);
    expect(await connection.query('SELECT * FROM job_job_lists_job_list')).toHaveLength(1);
  });

  it('let two jobs expect the same fault, and keep what jobs expect already', async () => {
    await createFirstTables();
    await connection.query(
      `CREATE TABLE jobExpectedFault (guid varchar PRIMARY KEY NOT NULL, unitGuid varchar NOT NULL,
        jobGuid varchar, name varchar)`,
    );
    await connection.query(
      `INSERT INTO jobExpectedFault VALUES ('f', 'u', 'j', 'Leak'), ('lost', 'u', NULL, '')`,
    );

    await migrate();

    await connection.query(`INSERT INTO jobExpectedFault VALUES ('f', 'u', 'k', 'Leak')`);
    const again = connection.query(`INSERT INTO jobExpectedFault VALUES ('f', 'u', 'j', 'Leak')`);
    await expect(again).rejects.toThrow('UNIQUE');
    const jobs = await connection.query('SELECT jobGuid FROM jobExpectedFault ORDER BY jobGuid');
    expect(jobs).toEqual([{ jobGuid: 'j' }, { jobGuid: 'k' }]);
  });

  it.each([
    { type: 'number', kept: '12', isFetched: true },
    { type: 'varchar', kept: '0012', isFetched: false },
  ])('keep zeros from now on where they stood in a $type', async ({ type, kept, isFetched }) => {
    await connection.query(`CREATE TABLE item (guid varchar, standardSupplierItemNo ${type})`);
    await connection.query(`INSERT INTO item VALUES ('old', '0012'), ('older', 'AB-12')`);
    const settings = new KeyValueStore();
    await settings.set('fullSyncNextTime', false);

    const { up } = new SupplierItemNumbersAsTexts1767657600000();
    await up(connection.createQueryRunner());
    // The app may end before anybody has read the flag.
    expect(await settings.get('fullSyncNextTime')).toBe(isFetched);

    await connection.query(`INSERT INTO item VALUES ('new', '0012')`);
    expect(await connection.query('SELECT * FROM item ORDER BY guid')).toEqual([
      { guid: 'new', standardSupplierItemNo: '0012' },
      { guid: 'old', standardSupplierItemNo: kept },
      { guid: 'older', standardSupplierItemNo: 'AB-12' },
    ]);
  });

  it('go on at the next start where one of them failed', async () => {
    await createFirstTables();
    await connection.query('ALTER TABLE jobProcedureDocumentLink RENAME TO missing');

    await expect(migrate()).rejects.toThrow('no such table: jobProcedureDocumentLink');
    expect(await recordedMigrations()).toEqual(names.slice(0, 4));

    await connection.query('ALTER TABLE missing RENAME TO jobProcedureDocumentLink');
    await migrate();
    expect(await recordedMigrations()).toEqual(names);
  });
});
