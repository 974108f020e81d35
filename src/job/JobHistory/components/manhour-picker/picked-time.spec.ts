/*
 * Checks the hours dialog's arithmetic as plain functions, without rendering anything. Times are
 * written as 'h:mm' texts that one helper turns into objects, so a table row shows start, step and
 * result side by side.
 */
import { addHours, getMaxHours, moveToQuarter } from './picked-time';

const at = (text: string) => {
  const [hours, minutes] = text.split(':').map(Number);
  return { hours, minutes };
};

// From 99:50 the next quarter would be 100:00, past the limit of 99 hours, so the time comes back
// unchanged.
it.each([
  ['0:00', 1, '0:15'],
  ['2:20', 1, '2:30'],
  ['2:20', -1, '2:15'],
  ['2:45', 1, '3:00'],
  ['3:00', -1, '2:45'],
  ['0:00', -1, '0:00'],
  ['99:50', 1, '99:50'],
] as const)('from %s a quarter in direction %d leads to %s', (from, direction, to) => {
  expect(moveToQuarter(at(from), direction, 99)).toEqual(at(to));
});

it('keeps the minutes when hours are added or taken, and stays in range', () => {
  expect(addHours(at('1:20'), 1, 99)).toEqual(at('2:20'));
  expect(addHours(at('0:20'), -1, 99)).toEqual(at('0:20'));
  expect(addHours(at('120:20'), 1, 120)).toEqual(at('120:20'));
});

// The limit grows with the time: 120 hours allow up to 144, so 128 is not cut off.
it.each(['99:30', '120:20'])('leaves room for more work after %s', (time) => {
  const { hours, minutes } = at(time);
  expect(addHours(at(time), 8, getMaxHours(at(time)))).toEqual({ hours: hours + 8, minutes });
});
