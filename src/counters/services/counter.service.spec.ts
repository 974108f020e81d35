/*
 * Exercises `CounterService` against a real test database, first its search and then the life of
 * entered readings. Rows are inserted directly with `put`, while readings go through the service,
 * so that the pending changes and the latest reading shown on the counter are produced by the code
 * under test. Each test starts with a new app and closes its connection.
 */
import { TestBed } from '@angular/core/testing';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { where } from '@/tools/database/sql';
import type { CounterEntity } from '../model/counter.entity';
import { CounterDatabaseService } from './counter-database.service';
import { CounterService } from './counter.service';

let counters: CounterService;

/**
 * Column names are quoted because `order` is an SQL keyword. The array of placeholders turns into
 * text with commas, so a row with two keys gives `?,?`.
 */
const put = (table: string, row: Record<string, unknown>) =>
  BaseDatabaseEntity.connection.query(
    `INSERT INTO ${table} ("${Object.keys(row).join('", "')}") VALUES (${Object.keys(row).map(() => '?')})`,
    Object.values(row),
  );

beforeEach(async () => {
  await createTestApp();
  counters = TestBed.inject(CounterService);
});

afterEach(() => BaseDatabaseEntity.connection.destroy());

describe('search', () => {
  beforeEach(async () => {
    await put('counterType', { guid: 'hours', counterTypeNo: 'H', measuringUnit: 'h' });
    const counter = { unitGuid: 'ship', counterTypeGuid: 'hours' };
    await put('counter', { ...counter, guid: 'a-1', counterNo: 'ME 5', name: 'Main', order: 2 });
    await put('counter', { ...counter, guid: 'b-2', counterNo: 'AE1', name: 'Aux one', order: 2 });
    await put('counter', { ...counter, guid: 'c-3', counterNo: 'GEN', name: 'Aux 5' });
    await put('counter', { guid: 'd-4', unitGuid: 'plant', counterNo: 'GEN' });
  });

  // The expected numbers are in list order: `GEN` has no `order`, and SQLite sorts NULL before 2,
  // while `AE1` and `ME 5` tie and fall back to the number. `5` hits one counter by name and the
  // other by number. In a scan the prefix `ct` must be in lower case, but the guid or number after
  // it may be in either; typed text gets no prefix handling.
  it.each([
    ['', false, ['GEN', 'AE1', 'ME 5']],
    ['5', false, ['GEN', 'ME 5']],
    ['AUX', false, ['GEN', 'AE1']],
    ['one aux', false, []],
    ['gen', true, ['GEN']],
    ['ctA-1', true, ['ME 5']],
    ['ctae1', true, ['AE1']],
    ['CTae1', true, []],
    ['ctae1', false, []],
  ])('finds <%s> (scanned: %s)', async (text, isQr, expected) => {
    // The `plant` counter is numbered `GEN` as well, so a lost condition would show as an extra
    // hit.
    const ofShip = where('counter.unitGuid = :unitGuid', { unitGuid: 'ship' });
    const found = await counters.searchLike(text, ofShip, isQr);
    expect(found.map(({ counterNo }) => counterNo)).toEqual(expected);
    expect(found.every(({ counterType }) => counterType?.measuringUnit === 'h')).toBe(true);
    expect(counters).toMatchObject({ lastSearchValue: text, lastSearchWasQr: isQr });
  });
});

describe('readings', () => {
  let counter: CounterEntity;

  const find = async () => (await counters.getByGuid('main'))!;
  const pending = async () =>
    (await TestBed.inject(ChangeLogService).getPendingChanges()).map(
      ({ displayName, changeType, changeValue }) => [displayName, changeType, changeValue],
    );
  const enter = async (value: unknown, valueDate: string, remark?: string) => {
    const reading = counters.initializeNewReading(counter, valueDate);
    await counters.saveReading(Object.assign(reading, { value, remark }));
    return reading;
  };

  beforeEach(async () => {
    // Both sets of columns start alike, as they do after a fetch when nothing waits to be sent.
    const server = { latestReadingFromAPI: 0, latestReadingDateFromAPI: '2026-01-01' };
    const shown = { latestReading: 0, latestReadingDate: '2026-01-01' };
    await put('counter', { guid: 'main', unitGuid: 'ship', counterNo: 'ME', ...server, ...shown });
    counter = await find();
  });

  it('are kept with one pending change each, and show on the counter until they are deleted', async () => {
    const first = await enter('12,5', '2026-01-02', 'After overhaul');
    const second = await enter(20, '2026-01-03');
    // The object keeps its guid, so this save must replace the reading and its pending change: two
    // entries remain, not three.
    await counters.saveReading(Object.assign(second, { value: '21.5' }));
    expect(await pending()).toEqual([
      ['ME', 'Counter', 21.5],
      ['ME', 'Counter', 12.5],
    ]);
    expect((await counters.getSavedReadings(counter)).map(({ value }) => value)).toEqual([
      21.5, 12.5,
    ]);
    expect(await find()).toMatchObject({ latestReading: 21.5, latestReadingDate: '2026-01-03' });

    // With 21.5 gone, 12.5 of 2 January is the newest. Once that goes too, the server's 0 of 1
    // January is left, and its empty remark must replace the old one.
    await counters.deleteReading(second);
    expect(await find()).toMatchObject({
      latestReading: 12.5,
      latestReadingRemark: 'After overhaul',
    });
    await counters.deleteReading(first);
    expect(await find()).toMatchObject({
      latestReading: 0,
      latestReadingDate: '2026-01-01',
      latestReadingRemark: null,
    });
    expect(await pending()).toEqual([]);
  });

  it('hide no newer one of the office, whether the server refuses or takes them', async () => {
    const reading = await enter(20, '2026-01-03T00:00:00.000Z');
    const received = { latestReadingFromAPI: 30, latestReadingDateFromAPI: '2026-01-04T08:15:00Z' };
    // The object still carries 20 as its shown reading. The upsert must work it out again, and the
    // office's 30 of 4 January beats the unsent 20 of 3 January.
    await counters.updateOrInsertEntity(Object.assign(await find(), received));
    expect(await find()).toMatchObject({ latestReading: 30 });

    const table = TestBed.inject(CounterDatabaseService);
    // Does to the counter what a successful submit does. The accepted 20 is older than the
    // server's 30, so the statement changes nothing and the deletion falls back to 30.
    await table.batch([table.acceptedReadingStatement(reading)]);
    await counters.deleteReading(reading);
    expect(await find()).toMatchObject({ latestReading: 30 });

    await enter(31, '2026-01-05T00:00:00.000Z');
    expect(await find()).toMatchObject({ latestReading: 31 });
  });

  it('are not kept when their change cannot be logged', async () => {
    // The reading's own statements come before those of the change log in the batch, so a failure
    // there must also undo the insert.
    await BaseDatabaseEntity.connection.query('DROP TABLE changeLog');
    await expect(enter(5, '2026-01-02')).rejects.toThrow();
    expect(await counters.getSavedReadings(counter)).toEqual([]);
    expect(await find()).toMatchObject({ latestReading: 0 });
  });
});
