import type { DataSource } from 'typeorm';
import { openTestDatabase } from '@/testing/test-database';
import { runWatched } from './repeated-batch';
import { statement } from './sql';

describe('a batch that comes again', () => {
  let connection: DataSource;

  beforeEach(async () => (connection = await openTestDatabase()));

  /** Whether it ran: it leaves a row behind each time. */
  const run = async ({ name = 'Pump', isSettled = 'TRUE' } = {}) => {
    const count = async () => (await connection.query('SELECT count(*) AS c FROM job'))[0].c;
    const before = await count();
    await runWatched(
      connection,
      [
        statement('UPDATE component SET name = ?', name),
        { sql: 'INSERT INTO job (guid) VALUES (hex(randomblob(16)))' },
      ],
      isSettled,
    );
    return (await count()) > before;
  };

  const change = (sql: string) => () => connection.query(sql);

  it.each([
    ['is left out while nothing happens', false, async () => undefined],
    ['is left out when other tables change', false, change(`INSERT INTO user (guid) VALUES (1)`)],
    ['is left out when a change finds no row', false, change('DELETE FROM component')],
    ['runs after a new row', true, change(`INSERT INTO component (guid) VALUES (1)`)],
    ['runs after a changed row', true, change(`UPDATE job SET name = 'Oil'`)],
    ['runs after a removed row', true, change(`DELETE FROM job`)],
    ['runs with other values', true, () => run({ name: 'Valve' })],
    ['runs on a new connection', true, async () => (connection = await openTestDatabase())],
  ])('%s', async (_what, runs, happen) => {
    expect(await run()).toBe(true);
    await happen();
    expect(await run()).toBe(runs);
  });

  it('runs as long as a second time may change something', async () => {
    const isSettled = 'EXISTS (SELECT 1 FROM user)';
    await run({ isSettled });
    await connection.query(`INSERT INTO user (guid) VALUES (1)`);
    expect(await run({ isSettled })).toBe(true);
    expect(await run({ isSettled })).toBe(false);
  });
});
