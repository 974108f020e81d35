/*
 * Checks the pipes and formatting functions by calling them directly, without Angular's test bed.
 * Most cases are tables of input and expected text, chosen around limits such as an exact fit, an
 * empty input or a change of day between time zones.
 */
import { describe, expect, it, vi } from 'vitest';
import { cssColor, readableCssColor } from '../components/chip-color';
import { AmountFormatPipe } from './amount.pipe';
import { shortenComponentStructure } from './component-structure';
import { writeDate } from './date-text.pipe';
import { highlight } from './highlight';
import { KeysPipe } from './keys.pipe';
import { PagePipe } from './page.pipe';
import { SearchFilterPipe } from './search-filter.pipe';

describe('highlight', () => {
  // Square brackets stand for the marks and are replaced by the real markup below. In the row 'ab
  // abc' the first word wins at the same place, so 'cd' stays unmarked.
  it.each([
    ['Pump', 'pu mp', '[Pu][mp]'],
    ['abcd', 'ab abc', '[ab]cd'],
    ['Main engine pump', 'PUMP main', '[Main] engine [pump]'],
    ['a.b axb', 'a.b', '[a.b] axb'],
    ['Ærø ærø', 'ÆRØ', '[Ærø] [ærø]'],
    ['Pump', '  ', 'Pump'],
    ['<b>1 & 2</b>', '1 <', '[&lt;]b&gt;[1] &amp; 2[&lt;]/b&gt;'],
    ['<i>', undefined, '&lt;i&gt;'],
    [undefined, 'a', ''],
  ])('%j searched for %j', (text, search, expected) => {
    const marked = expected.replaceAll('[', '<span class="search-highlight">');
    expect(highlight(text, search)).toBe(marked.replaceAll(']', '</span>'));
  });
});

describe('component structure', () => {
  // The path has 43 characters. Its shortened forms have 41, 29 and 17, so a limit of 41 fits
  // exactly, 40 falls back to 29, and 10 fits none and returns the whole path.
  const path = 'Ship/Engine room/Main engine/Cooling/Pump 1';

  it.each([
    [path, 20, 'Ship/ ... /Pump 1'],
    [path, 40, 'Ship/Engine room/ ... /Pump 1'],
    [path, 41, 'Ship/Engine room/Main engine/ ... /Pump 1'],
    [path, 44, path],
    [path, 10, path],
    ['A/B', 1, 'A/B'],
    ['A/B/C', 4, 'A/B/C'],
  ])('%s in %d characters', (structure, maxChars, expected) => {
    expect(shortenComponentStructure(structure, maxChars)).toBe(expected);
  });
});

// Red is in the third byte and blue in the lowest. -1 has all bits set, so its low 24 bits give
// white.
it.each([
  [255, '#0000ff'],
  [255 << 16, '#ff0000'],
  [-1, '#ffffff'],
  [undefined, '#000000'],
])('writes colour %s as %s', (color, css) => expect(cssColor(color)).toBe(css));

it('darkens a text until it can be read on white', () => {
  expect([0xffff00, 0xff0000, 0x0000ff].map(readableCssColor)).toEqual([
    '#777700',
    '#e50000',
    '#0000ff',
  ]);
});

it('picks the fields of a page and the records of a filter', () => {
  const fields = [{ Page: 1 }, { Page: 2, name: 'Pressure' }];
  expect(new PagePipe().transform(fields, 2)).toEqual([fields[1]]);
  expect(new PagePipe().transform(undefined, 2)).toEqual([]);

  const record = (name: string) => ({ name, matches: (part: string) => name.includes(part) });
  const records = [record('pump'), record('valve')];
  const filtered = (part?: string) => new SearchFilterPipe().transform(records, part);
  expect(filtered('pu')).toEqual([records[0]]);
  // `toBe` asks for the same array: without a search text nothing is copied.
  expect(filtered()).toBe(records);
});

// One zone lies behind UTC and one ahead, so a shift in either direction would change a day or an
// hour.
it.each(['America/New_York', 'Asia/Tokyo'])('writes the dates of records in %s', (timeZone) => {
  vi.stubEnv('TZ', timeZone);
  const write = (date: Date | string) => writeDate(date, 'en', 'yyyy-MM-dd HH:mm');
  expect(write('2027-01-03T23:30:00.000Z')).toBe('2027-01-03 23:30');
  expect(write('2027-01-03')).toBe('2027-01-03 00:00');
  expect(write('/Date(1798934400000)/')).toBe('2027-01-03 00:00');
  // Built from local parts: this instant is 05:05 UTC in New York and 15:05 UTC on the day before
  // in Tokyo, yet both must show the local 00:05.
  expect(write(new Date(2027, 0, 3, 0, 5))).toBe('2027-01-03 00:05');
  expect(write('some day')).toBeNull();
  expect(write('')).toBeNull();
  vi.unstubAllEnvs();
});

it.each([
  [{ value: 12.5, currencyNo: 'EUR' }, '12.5 EUR'],
  [{ value: 3 }, '3'],
  [{ value: 0, currencyNo: 'EUR' }, ''],
  [undefined, ''],
])('writes the amount %j as "%s"', (amount, text) => {
  expect(new AmountFormatPipe().transform(amount)).toBe(text);
});

// A numeric enum also maps its numbers back to names, and JavaScript lists integer keys in
// ascending order. So Open with 0 comes before Closed, although it is declared after it.
it('offers the members of an enumeration as choices, in their order', () => {
  enum Status {
    Closed = 1,
    Open = 0,
  }
  expect(new KeysPipe().transform(Status)).toEqual([
    { key: '0', value: 'Open' },
    { key: '1', value: 'Closed' },
  ]);
});
