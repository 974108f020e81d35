import { isVersionAtLeast } from './versions';

describe('isVersionAtLeast', () => {
  it.each([
    ['5.15.27', '5.15.27', true],
    ['5.15.100', '5.15.27', true],
    ['5.15.9', '5.15.27', false],
    ['6.0', '5.15.27', true],
    ['5.15.24.2', '5.15.24', true],
    ['5.15.24', '5.15.24.2', false],
    ['5.15', '5.15.0', true],
    [undefined, '0', false],
  ])('takes %s for %s or newer: %s', (version, minimum, isReached) => {
    expect(isVersionAtLeast(version, minimum)).toBe(isReached);
  });
});
