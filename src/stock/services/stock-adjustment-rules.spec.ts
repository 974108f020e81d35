import { newStockValue } from './stock-adjustment-rules';

it.each([
  [10, 'WriteDownStock', 2.5, 7.5],
  [10, 'WriteDownStock', 15, -5],
  [0.1, 'WriteUpStock', 0.2, 0.3],
  [null, 'WriteUpStock', 4, 4],
  [10, 'StockTake', 0, 0],
  [10, null, 3, 3],
] as const)('a stock of %s after %s of %s is %s', (stock, type, quantity, expected) => {
  expect(newStockValue(stock, type, quantity)).toBe(expected);
});
