import initSqlJs from 'sql.js';
import { CounterTypeEntity } from '@/counters/model/counter-type.entity';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { openTestDatabase } from '@/testing/test-database';
import { runBatch } from './batch';
import { openMemoryDatabase } from './connections';
import { EntityDatabaseObject } from './records';
import { createMissingSchema, heedRequiredColumns } from './schema';
import { allOf, statement, where } from './sql';
import { toUpsert } from './upsert';

const insertUnit = 'INSERT INTO unit (guid) VALUES (?)';

describe('schema', () => {
  it('an interrupted creation leaves nothing behind, and the next start completes it', async () => {
    const connection = await openMemoryDatabase(await initSqlJs());
    await connection.query('CREATE VIEW "kolvaneForm" AS SELECT 1 AS guid');
    await expect(createMissingSchema(connection)).rejects.toThrow('kolvaneForm');
    const tables = () => connection.query(`SELECT name FROM sqlite_master WHERE type = 'table'`);
    expect(await tables()).toEqual([]);

    await connection.query('DROP VIEW "kolvaneForm"');
    await createMissingSchema(connection);
    expect(await tables()).toHaveLength(EntityDatabaseObject.length + 1);
  });
});

it('stores an empty text where an old table demands one', async () => {
  const connection = await openTestDatabase();
  const { definition } = (
    await connection.query(`SELECT sql AS definition FROM sqlite_master WHERE name = 'counterType'`)
  )[0] as { definition: string };
  await connection.query('DROP TABLE counterType');
  await connection.query(definition.replace('"counterTypeNo" varchar', '$& NOT NULL'));
  await heedRequiredColumns(connection);
  const upsert = toUpsert(connection.getMetadata(CounterTypeEntity), [{ guid: 'a' }], []);
  await runBatch(connection, [upsert]);
  expect(await connection.query('SELECT counterTypeNo, name FROM counterType')).toEqual([
    { counterTypeNo: '', name: null },
  ]);
});

describe('batch', () => {
  it('stores all or nothing and leaves no transaction open', async () => {
    const connection = await openTestDatabase();
    const twice = [{ sql: insertUnit, rows: [['a'], ['b'], ['a']] }];
    await expect(runBatch(connection, twice)).rejects.toThrow();
    await runBatch(connection, [statement(insertUnit, 'c')]);
    expect(await connection.query('SELECT guid FROM unit')).toEqual([{ guid: 'c' }]);
  });

  it('runs after the statements that were handed over before it', async () => {
    const connection = await openTestDatabase();
    await Promise.all([
      connection.query(insertUnit, ['first']),
      runBatch(connection, [{ sql: 'UPDATE unit SET name = guid' }]),
    ]);
    expect(await connection.query('SELECT name FROM unit')).toEqual([{ name: 'first' }]);
  });

  it('lets the screen be drawn while it writes, and keeps other statements out', async () => {
    const connection = await openTestDatabase();
    const rows = Array.from({ length: 40_000 }, (_, index) => [`${index}`]);
    let drawn = 0;
    const drawing = setInterval(() => drawn++);
    const stored = runBatch(connection, [{ sql: insertUnit, rows: [...rows, ['0']] }]);
    const later = connection.query('SELECT count(*) AS units FROM unit');
    await expect(stored).rejects.toThrow('UNIQUE');
    clearInterval(drawing);
    expect(drawn).toBeGreaterThan(0);
    expect(await later).toEqual([{ units: 0 }]);
  });
});

describe('column values', () => {
  it('reads the boolean and date texts that older app versions wrote', async () => {
    const connection = await openTestDatabase();
    await connection.query(
      `INSERT INTO unit (guid, deleted, modified) VALUES ('a', 'false', '2020-01-31 10:00:00.000')`,
    );
    const unit = await connection.getRepository(UnitEntity).findOneByOrFail({ guid: 'a' });
    expect(unit).toMatchObject({ deleted: false, modified: '2020-01-31T10:00:00.000Z' });
  });
});

describe('conditions', () => {
  it('join with their values, and never give one placeholder two values', () => {
    const unit = where('job.unitGuid = :unit', { unit: 'a' });
    expect(allOf(unit, undefined, where('job.name = :name', { name: 'b' }))).toEqual({
      sql: '(job.unitGuid = :unit) AND (job.name = :name)',
      values: { unit: 'a', name: 'b' },
    });
    expect(() => allOf(unit, where('job.baseUnitGuid = :unit', { unit: 'b' }))).toThrow('"unit"');
  });
});
