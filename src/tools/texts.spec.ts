import { equalsText, format } from './texts';

describe('texts', () => {
  it.each([
    ['{0}-{1}-{0}', ['a', 'b'], 'a-b-a'],
    ['{0} {2} {10}', ['x'], 'x {2} {10}'],
    ['{0}', ['{1}', 'z'], 'z'],
    ['{0} km', ['$& $1'], '$& $1 km'],
    ['{0}', [0], '0'],
  ])('fills %s with %j', (text, values, filled) => {
    expect(format(text, values)).toBe(filled);
  });

  it('refuses an empty format', () => {
    expect(() => format('', [])).toThrow(new TypeError("format can't be null or undefined"));
  });

  it.each([
    ['Abc', 'aBC', true],
    ['', '', false],
    ['ß', 'SS', false],
    ['a', null, false],
  ])('compares %s with %s', (text, other, equal) => {
    expect(equalsText(text, other)).toBe(equal);
  });
});
