import type { ItemEntity } from '@/job/item/model/item.entity';
import { sumQuantities } from '../services/job-history-totals';
import type { JobHistoryItemEntity } from './job-history-item.entity';

/** One item with what was used of it, by the places that it came from. */
export class JobHistoryItemUsage {
  /** Whether the screen shows the places. */
  expanded = false;
  /** What the job expects to be used; absent when it expects none. */
  estimatedQuantity?: number;
  /** What the job's component has of it. */
  componentQuantity?: number;

  constructor(
    readonly item: ItemEntity,
    readonly usageList: JobHistoryItemEntity[],
  ) {}

  get guid(): string {
    return this.item.guid;
  }

  get total(): number {
    return sumQuantities(this.usageList);
  }

  /** With the changed line in its place. A screen hears of it, since this is another object. */
  with(line: JobHistoryItemEntity): JobHistoryItemUsage {
    const usageList = this.usageList.map((other) => (isSamePlace(other, line) ? line : other));
    return Object.assign(new JobHistoryItemUsage(this.item, usageList), this, { usageList });
  }
}

/** Lines that are not from stock have the same place: none. */
export function isSamePlace(
  one: Pick<JobHistoryItemEntity, 'warehouseGuid' | 'locationNo'>,
  other: Pick<JobHistoryItemEntity, 'warehouseGuid' | 'locationNo'>,
): boolean {
  return (
    (one.warehouseGuid || '') === (other.warehouseGuid || '') &&
    (one.locationNo || '') === (other.locationNo || '')
  );
}
