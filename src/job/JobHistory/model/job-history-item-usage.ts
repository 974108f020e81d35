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

  /** Tells a screen that a line, which stays one object, has changed. */
  copy(): JobHistoryItemUsage {
    return Object.assign(new JobHistoryItemUsage(this.item, this.usageList), this);
  }
}
