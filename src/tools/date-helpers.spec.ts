import {
  getDate,
  getDatePickerMaximunDate,
  getDatePickerMinimunDate,
  getNewDateToday,
  parseIS8601DateToJSON,
  parseUTCDateFromJSON,
  toDateText,
  toServerJson,
} from './date-helpers';

describe('dates', () => {
  function setClock(timeZone: string, instant: string) {
    vi.stubEnv('TZ', timeZone);
    vi.useFakeTimers({ now: new Date(instant), toFake: ['Date'] });
  }

  afterEach(() => {
    vi.unstubAllEnvs();
    vi.useRealTimers();
  });

  it.each([
    ['Europe/Copenhagen', '2021-06-30T21:30:00Z', '2021-06-30T23:30:00Z', '2021-06-30'],
    ['Europe/Copenhagen', '2021-12-31T23:30:00Z', '2022-01-01T00:30:00Z', '2022-01-01'],
    ['America/New_York', '2021-07-01T04:30:00Z', '2021-07-01T00:30:00Z', '2021-07-01'],
    ['America/St_Johns', '2021-01-01T03:00:00Z', '2020-12-31T23:30:00Z', '2020-12-31'],
  ])('in %s at %s the wall clock shows %s and pickers end at %s', (zone, instant, clock, today) => {
    setClock(zone, instant);
    expect(getNewDateToday().format()).toBe(clock);
    expect(getDatePickerMaximunDate()).toBe(today);
    expect(getDatePickerMinimunDate()).toBe(`${Number(today.slice(0, 4)) - 50}${today.slice(4)}`);
  });

  it('keeps a picker bound on the calendar when the year has no 29 February', () => {
    setClock('Europe/Copenhagen', '2024-02-29T12:00:00Z');
    expect(getDatePickerMaximunDate(1)).toBe('2025-02-28');
  });

  it('writes the local wall-clock time of every date to the server, summer and winter', () => {
    vi.stubEnv('TZ', 'Europe/Copenhagen');
    const json = toServerJson({
      winter: new Date('2020-01-01T09:05:03.007Z'),
      list: [{ summer: new Date('2020-07-01T22:30:00Z') }],
      text: '2020-01-01T09:05:03Z',
      invalid: new Date('?'),
    });
    expect(json).toBe(
      '{"winter":"2020-01-01T10:05:03.007Z","list":[{"summer":"2020-07-02T00:30:00.000Z"}],' +
        '"text":"2020-01-01T09:05:03Z","invalid":null}',
    );
  });

  it.each([
    ['/Date(1577836800000)/', '2020-01-01T00:00:00.000Z'],
    ['/Date(1577836800000+0100)/', '2020-01-01T00:00:00.000Z'],
    ['/Date(-86400000)/', '1969-12-31T00:00:00.000Z'],
    ['2020-01-01T01:00:00+01:00', '2020-01-01T00:00:00.000Z'],
  ])('reads %s', (text, iso) => {
    expect(parseUTCDateFromJSON(text).toISOString()).toBe(iso);
  });

  it.each([
    ['2020-01-31T10:00:00.000Z', '2020-01-31T10:00:00.000Z'],
    ['2020-01-31T10:00:05.1234567', '2020-01-31T10:00:05.123Z'],
    ['2020-01-31 10:00', '2020-01-31T10:00:00.000Z'],
    ['2020-01-31', '2020-01-31'],
    ['2020-01-31T10:00:00+02:00', '2020-01-31T08:00:00.000Z'],
    ['/Date(1577836800000)/', '2020-01-01T00:00:00.000Z'],
    ['/Date(x)/', null],
    ['a text, Thursday', null],
    ['', null],
  ])('stores %j as %j', (text, stored) => {
    vi.stubEnv('TZ', 'America/New_York');
    expect(toDateText(text)).toBe(stored);
  });

  it('reads a stored date without an offset as UTC, and back into the server form', () => {
    vi.stubEnv('TZ', 'America/New_York');
    expect(getDate('2020-05-20 18:40:00').format()).toBe('2020-05-20T18:40:00Z');
    expect(parseIS8601DateToJSON('2020-01-01T01:00:00+01:00')).toBe('/Date(1577836800000)/');
  });
});
