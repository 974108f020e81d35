/*
 * Pins down how counter readings are judged: what forbids one, which use is merely unusual, which
 * earlier reading is the newest, and what a counter should show on a given day. The first two
 * groups share a last reading of 100 on 3 May 2021, and errors are judged as of 10 May.
 */
import type { CounterTypeEntity } from '../model/counter-type.entity';
import { CounterEntity } from '../model/counter.entity';
import { calculateExpectedValue, findError, findLatest, findWarning } from './reading-rules';

const NOW = new Date(2021, 4, 10, 13, 30);
const last = { value: 100, valueDate: '2021-05-03T09:30:00.000Z' };
const on = (day: number) => `2021-05-${String(day).padStart(2, '0')}T00:00:00.000Z`;

// The last test replaces TZ; left in place, it would shift the local days of tests that run after
// it.
afterEach(() => vi.unstubAllEnvs());

describe('a new reading', () => {
  // Rows that break two rules fix the order of the checks: 120,5 tomorrow is reported for the
  // maximum, 99 tomorrow for its date. A maximum of 0 sets no limit.
  it.each([
    ['at the last value and today', 100, on(10), undefined, 'AllOk'],
    ['at the maximum', 120, on(4), 120, 'AllOk'],
    ['without a maximum', 1e9, on(4), 0, 'AllOk'],
    ['above the maximum, and tomorrow', '120,5', on(11), 120, 'ValueAboveMaxCounterValue', 120],
    ['below the last', '99.5', on(4), undefined, 'ReadingLowerThanLastReading', 100],
    ['below the last, undated', 99, undefined, undefined, 'ReadingLowerThanLastReading', 100],
    ['of the last day', 101, on(3), 0, 'ReadingBeforeLastReading', 'Mon May 03 2021'],
    ['below the last, before it', 99, on(2), 0, 'ReadingBeforeLastReading', 'Mon May 03 2021'],
    ['below the last, tomorrow', 99, on(11), undefined, 'ReadingLaterThanToday'],
    ['with a date alone', '', on(4), undefined, 'MissingReadingValue'],
    ['without anything', undefined, null, undefined, 'AllOk'],
    ['that is no number, tomorrow', '1,2,3', on(11), 1, 'ReadingLaterThanToday'],
  ])('%s', (_name, value, valueDate, maximum, reason, detail?) => {
    expect(findError({ value, valueDate }, last, maximum, NOW)).toEqual({ reason, detail });
  });

  it.each([[undefined], [{ value: 100 }], [{ valueDate: on(9) }]])(
    'is only compared with a whole last reading, not with %j',
    (incomplete) => {
      // Against a whole last reading, 1 on 1 May would be too low and too early.
      expect(findError({ value: 1, valueDate: on(1) }, incomplete, 0, NOW).reason).toBe('AllOk');
      expect(findError({ value: 1, valueDate: on(11) }, incomplete, 0, NOW).reason).toBe(
        'ReadingLaterThanToday',
      );
    },
  );
});

describe('unusual use', () => {
  const warn = (
    value: number | string,
    averageChangePerDay?: number,
    maxEventsPerDay?: number,
    percentageAcceptableDeviation?: number,
  ) => {
    const counterType = { maxEventsPerDay, percentageAcceptableDeviation } as CounterTypeEntity;
    const counter = Object.assign(new CounterEntity(), { averageChangePerDay, counterType });
    // From 3 to 5 May is two days, so 148 gives (148 - 100) / 2 = 24 a day.
    return findWarning(counter, { value, valueDate: on(5) }, last);
  };

  // The calls run while the table is built. 124 is 12 a day, 20 percent above 10, and passes; 125
  // is 25 percent above and is reported before the maximum of 1 is looked at. With an average of
  // 0, 0.5 / 0 is Infinity and exceeds the limit, while 0 / 0 is NaN and exceeds nothing.
  it.each([
    ['24 a day, as many as allowed', warn(148, undefined, 24), 'AllOk'],
    ['more than allowed', warn('148,5', undefined, 24), 'EventsPerDayExceeded'],
    ['any use where none is allowed', warn(101, undefined, 0), 'EventsPerDayExceeded'],
    ['a fifth above the average, as allowed', warn(124, 10, 24, 20), 'AllOk'],
    ['further above the average', warn(125, 10, 1, 20), 'MaxPercentDeviationExceeded'],
    ['use of a counter that stood still', warn(101, 0, 24, 20), 'MaxPercentDeviationExceeded'],
    ['a counter that still stands', warn(100, 0, 24, 20), 'AllOk'],
    ['a counter without limits', warn(1e6, 10), 'AllOk'],
  ])('%s', (_name, reason, expected) => expect(reason).toBe(expected));

  it('counts for nothing without an earlier reading', () => {
    const counterType = { maxEventsPerDay: 0 } as CounterTypeEntity;
    const counter = Object.assign(new CounterEntity(), { counterType });
    expect(findWarning(counter, { value: 5, valueDate: on(5) }, undefined)).toBe('AllOk');
  });
});

it('takes the newest reading by its date, and of one date the first', () => {
  // The value is the list index: 1 and 2 share 5 May, and the null date sorts last.
  const readings = [on(2), on(5), on(5), null].map((valueDate, value) => ({ value, valueDate }));
  expect(findLatest(readings)?.value).toBe(1);
  expect(findLatest([])).toBeUndefined();
});

describe('the expected value', () => {
  const counter = (values: Partial<CounterEntity>) => Object.assign(new CounterEntity(), values);
  const latestReadingDate = '2021-03-01T17:00:00.000Z';

  // A missing latest reading counts as 0, and an average of 0 is a known one; without an average
  // or a date nothing is expected.
  it.each([
    [{ latestReading: 100, averageChangePerDay: 2.5, latestReadingDate }, 110],
    [{ averageChangePerDay: 2.5, latestReadingDate }, 10],
    [{ latestReading: 100, averageChangePerDay: 0, latestReadingDate }, 100],
    [{ latestReading: 100, averageChangePerDay: 2.5 }, undefined],
    [{ latestReading: 100, latestReadingDate }, undefined],
  ])('of %j', (values, expected) => {
    // From 1 to 5 March is four days, whatever the hours: 100 + 4 * 2.5 = 110.
    expect(calculateExpectedValue(counter(values), new Date(2021, 2, 5, 9))).toBe(expected);
  });

  it('counts the day on which the clocks change as it is', () => {
    vi.stubEnv('TZ', 'Europe/Copenhagen');
    const values = { latestReading: 0, averageChangePerDay: 24, latestReadingDate: '2021-03-28' };
    // 28 March 2021 lasts 23 hours there, so 23/24 of a day at 24 a day gives 23.
    expect(calculateExpectedValue(counter(values), new Date(2021, 2, 29))).toBeCloseTo(23);
  });
});
