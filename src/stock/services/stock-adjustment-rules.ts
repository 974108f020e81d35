import type { ChangeType } from '@/shared/changeLog/model/change-log.entity';
import type { StockAdjustmentType } from '../model/stock-adjustment.entity';

/** Nothing stops it above zero: what is there is there. A line without a figure starts from none. */
export function newStockValue(
  stock: number | null | undefined,
  type: StockAdjustmentType | null | undefined,
  quantity: number,
): number {
  switch (type) {
    case 'WriteUpStock':
      return add(stock, quantity);
    case 'WriteDownStock':
      return add(stock, -quantity);
    default:
      return quantity;
  }
}

/** 0.3 and not 0.30000000000000004. */
function add(stock: number | null | undefined, quantity: number): number {
  return Number((Number(stock ?? 0) + quantity).toFixed(9));
}

/** The kind of change that the list of changes names. */
export function getChangeType(type: StockAdjustmentType | null | undefined): ChangeType {
  switch (type) {
    case 'WriteUpStock':
      return 'WriteStockUp';
    case 'WriteDownStock':
      return 'WriteStockDown';
    default:
      return 'StockTake';
  }
}
