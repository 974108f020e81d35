import { changeStock } from '../../../../sandbox/stock.ts';
import { adjustStock, moveStock } from '../../test-stock';
import { pick, succeeds, type Area } from '../world';

const ROPE = '7-10/02';

export const stock: Area = {
  user: [
    async (world) => {
      const place = pick(world, ['ES/FLOOR', 'DS/FLOOR']);
      const kinds = ['WriteDownStock', 'WriteUpStock', 'StockTake'] as const;
      const stockAdjustmentType = pick(world, kinds);
      const quantity = world.ledger.nextAmount();
      const adjustment = { quantity, stockAdjustmentType };
      if (!(await succeeds(adjustStock(ROPE, place, adjustment)))) return undefined;
      world.ledger.add(`stock ${quantity}`);
      return `${stockAdjustmentType} ${quantity} at ${place}`;
    },
    async ({ ledger }) => {
      const quantity = ledger.nextAmount();
      const move = moveStock(ROPE, 'Esbjerg Heat and Power', 'V4', quantity);
      if (!(await succeeds(move))) return undefined;
      ledger.add(`stock ${quantity}`);
      return `${quantity} moved from DS/FLOOR`;
    },
  ],
  office: [
    async (world) => {
      const { items } = world.sandbox.state;
      // The other one is used on jobs.
      const item = world.draw(2) ? items.find(({ itemNo }) => itemNo === ROPE) : items.all()[0];
      const [line] = item?.warehouses ?? [];
      if (!item || !line) return undefined;
      changeStock(world.sandbox.state, item.guid, line, (stock) => stock + 10);
      return `office adds 10 of ${item.itemNo}`;
    },
  ],
};
