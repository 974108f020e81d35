import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { where } from '@/tools/database/sql';
import { CounterService } from './counter.service';

let counters: CounterService;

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
    const ofShip = where('counter.unitGuid = :unitGuid', { unitGuid: 'ship' });
    const found = await counters.searchLike(text, ofShip, isQr);
    expect(found.map(({ counterNo }) => counterNo)).toEqual(expected);
    expect(found.every(({ counterType }) => counterType?.measuringUnit === 'h')).toBe(true);
    expect(counters).toMatchObject({ lastSearchValue: text, lastSearchWasQr: isQr });
  });
});
