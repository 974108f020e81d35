import { LicenseEntity } from './license.entity';

describe('LicenseEntity', () => {
  it.each([
    ['5.15.26', '5.15.26', 0],
    ['10.0', '9.0', 1],
    ['5.15.3', '5.15.26', 1],
    ['5.15.100', '5.15.26', -1],
    ['5.15.20', '5.15.2', 0],
    ['5.15', '5.15.0', -1],
    ['5.15.26.0', '5.15.26', 1],
    ['', '0', 0],
    ['beta', '5', NaN],
    [undefined, '5.15.26', NaN],
  ])('orders %s and %s', (first, second, order) => {
    expect(new LicenseEntity().versionCompare(first, second)).toBe(order);
  });
});
