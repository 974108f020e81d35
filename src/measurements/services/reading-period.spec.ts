import { validateReadingPeriod } from './reading-period';

it.each([
  ['HourConsumption', ['08-03-15-2021', '99-99-99-99999'], ['08-03-15', '08-03-15-2021 ']],
  ['DailyConsumption', ['03-15-2021', '1-1-1'], ['03/15/2021', '03-15-2021-0']],
  ['AnnualConsumption', ['2021', '0'], ['2021-1', '-2021', '']],
  ['MonthlyConsumption', ['11-2021'], ['2021', '1-2-2021', '1.5-2021']],
  ['hourconsumption', ['1-2021'], ['08-03-15-2021']],
  ['', ['1-2021'], ['2021', '']],
  [null, ['', 'last week', undefined], []],
])('a period of %s', (format, valid, invalid) => {
  expect(valid.filter((period) => !validateReadingPeriod(format, period))).toEqual([]);
  expect(invalid.filter((period) => validateReadingPeriod(format, period))).toEqual([]);
});
