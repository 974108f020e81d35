import type { QueryRunner } from 'typeorm';
import { openTestDatabase } from '@/testing/test-database';
import { forDevice, runOnDevice } from './device-batch';
import { statement, type SqlStatement, type SqlValue } from './sql';

const insertUnit = 'INSERT INTO unit (guid, name, modified) VALUES (?, ?, ?)';

describe('a batch on a device', () => {
  it('brings every value of many rows as it is, and deletes many at once', async () => {
    const connection = await openTestDatabase();
    await connection.query('CREATE TABLE t (a PRIMARY KEY, b, c)');
    const rows: SqlValue[][] = [
      ['1', null, 1.5],
      ['[1, 2]', 'it\'s "x" \\ 🔧\r\n', 0],
      ['{}', '', -9007199254740991],
    ];
    const upsert = {
      sql: 'INSERT INTO t (a, b, c) VALUES (?, ?, ?) ON CONFLICT (a) DO UPDATE SET b = excluded.b',
      rows: [['1', 'old', 1.5], ...rows],
    };
    const run = async (many: SqlStatement) => {
      const parts = [...forDevice(many)];
      for (const { statement: sql, values } of parts) await connection.query(sql, values);
      expect(parts).toHaveLength(1);
      const stored = await connection.query<Record<string, SqlValue>[]>('SELECT * FROM t');
      return stored.map(Object.values);
    };
    expect(await run(upsert)).toEqual(rows);
    const keys = [['1'], ['{}'], ['missing']];
    expect(await run({ sql: 'DELETE FROM t WHERE a = ?', rows: keys })).toEqual([rows[1]]);
  });

  const long = 'x'.repeat(1000);
  const many: SqlStatement = {
    sql: insertUnit,
    rows: Array.from({ length: 4000 }, (_, index) => [`${index}`, long, null]),
  };

  it.each([
    ['a few statements in one message', [statement('DELETE FROM unit')], '', 'executeSet true'],
    [
      'many rows in several messages and one transaction',
      [many],
      '',
      'begin, executeSet false, executeSet false, executeSet false, commit',
    ],
    ['nothing when one fails', [many], 'executeSet false', 'begin, executeSet false, rollback'],
    ['no message without a statement', [], '', ''],
  ])('sends %s', async (_name, statements, refused, expected) => {
    const calls: string[] = [];
    const call = async (name: string) => {
      calls.push(name);
      if (name === refused) throw new Error('The disk is full.');
    };
    const database = {
      beginTransaction: () => call('begin'),
      commitTransaction: () => call('commit'),
      // SQLite has done so already.
      rollbackTransaction: async () => {
        await call('rollback');
        throw new Error('cannot rollback - no transaction is active');
      },
      executeSet: (set: object[], transaction: boolean) => {
        expect(set.flatMap(Object.keys).every((key) => /^(statement|values)$/.test(key))).toBe(
          true,
        );
        expect(JSON.stringify(set).length).toBeLessThan(5_000_000);
        return call(`executeSet ${transaction}`);
      },
    };
    const runner = { connect: async () => database } as unknown as QueryRunner;
    const told: number[] = [];
    const done = runOnDevice(runner, statements, (rows) => told.push(rows));
    await (refused ? expect(done).rejects.toThrow('The disk is full.') : done);
    expect(calls.join(', ')).toBe(expected);
    // What is stored before the last message, as it grows.
    expect(told).toHaveLength(Math.max(0, expected.split('executeSet').length - 2));
    expect(told.every((rows, index) => rows > (told[index - 1] ?? 0) && rows < 4000)).toBe(true);
  });
});
