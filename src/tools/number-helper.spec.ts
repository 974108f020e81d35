import { NumberHelper, parseNumber, writeNumber } from './number-helper';

it.each([
  { typed: '12,5', reads: 12.5 },
  { typed: ' -.5 ', reads: -0.5 },
  { typed: '12.', reads: 12 },
  { typed: 3, reads: 3 },
  { typed: '0', reads: 0 },
  { typed: '1.000,5', reads: undefined },
  { typed: '12abc', reads: undefined },
  { typed: '0x10', reads: undefined },
  { typed: ',', reads: undefined },
  { typed: '-', reads: undefined },
  { typed: ' ', reads: undefined },
  { typed: null, reads: undefined },
])('reads "$typed" as $reads', ({ typed, reads }) => {
  expect(parseNumber(typed)).toBe(reads);
});

it.each([
  ['en-GB', '2,350', undefined],
  ['en-GB', '-12,350', undefined],
  ['en-GB', '2.350', 2.35],
  ['en-GB', '0,125', 0.125],
  ['en-GB', ',125', 0.125],
  ['en-GB', '10,125', undefined],
  ['en-GB', '2,3501', 2.3501],
  ['fr-FR', '2,350', undefined],
  ['da-DK', '2.350', undefined],
  ['da-DK', '2,350', 2.35],
  ['da-DK', '-0.125', -0.125],
  ['da-DK', '12.5', 12.5],
  ['da-DK', 2.125, 2.125],
])('on a phone in %s, %j is read as %s', (language, typed, number) => {
  vi.spyOn(navigator, 'language', 'get').mockReturnValue(language);
  expect(parseNumber(typed)).toBe(number);
  if (number !== undefined) expect(parseNumber(writeNumber(number))).toBe(number);
  vi.restoreAllMocks();
});

it('calls a text invalid that begins with no number or has both separators', () => {
  const invalid = ['', 0, null, '12abc', '1,5', '.5', '-3', ',5', 'abc', '-', '1,5.2'].filter(
    (value) => NumberHelper.isInvalidNumber(value),
  );
  expect(invalid).toEqual([',5', 'abc', '-', '1,5.2']);
});

it.each([
  { text: '####.##', separator: '.', lengths: [4, 2] },
  { text: '-12,345', separator: ',', lengths: [2, 3] },
  { text: '1234', separator: '.', lengths: [4, 0] },
  { text: '-', separator: '.', lengths: [0, 0] },
  { text: '', separator: '.', lengths: [9, 2] },
])('counts the digits of "$text"', ({ text, separator, lengths }) => {
  expect(NumberHelper.getNumberAndDecimalLength(text, separator, 9, 2)).toEqual(lengths);
});
