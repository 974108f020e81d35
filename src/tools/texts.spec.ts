import { equalsText, format, urlDecodeSlash, urlEncode, urlEncodeSlash } from './texts';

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

  it('brings an identifier through a route, which decodes it once', () => {
    const id = 'a/b(c)\\d 1.2%ø';
    expect(urlDecodeSlash(decodeURIComponent(urlEncode(urlEncodeSlash(id))))).toBe(id);
    expect(urlEncode('1.2 a')).toBe('1%2E2%20a');
    expect(urlDecodeSlash('a%2fb%5cd')).toBe('a/b\\d');
  });
});
