import { adjustStock, moveStock } from '../test-stock';
import type { Work } from '../works';

const ROPE = '7-10/02';

/** The office counts the stock anew with each of them, in whatever order they arrive. */
export const stock: Work = {
  async doOffline() {
    await adjustStock(ROPE, 'ES/FLOOR', { quantity: 2.5 });
    await adjustStock(ROPE, 'DS/FLOOR', { quantity: 7, stockAdjustmentType: 'WriteUpStock' });
    await moveStock(ROPE, 'Esbjerg Heat and Power', 'V4', 3);
  },
  correct: async () => void (await adjustStock(ROPE, 'ES/FLOOR', { quantity: 1 })),
  // The stock of each place stands with the items that jobs use.
  describeOffice: (state) =>
    ['stockAdjustments', 'stockMovements'].flatMap((kind) =>
      state
        .collection(kind)
        .all()
        .map(({ quantity, stockQuantity }) => `${kind} ${quantity ?? stockQuantity}`),
    ),
  tables: { itemWarehouse: 'guidForMainObject, locationNo, stock' },
};
