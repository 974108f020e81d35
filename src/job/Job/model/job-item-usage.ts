import { sumQuantities } from '@/job/JobHistory/services/job-history-totals';
import type { ItemEntity } from '@/job/item/model/item.entity';
import type { JobItemEntity } from './job-item.entity';

/** One planned item with the places that it is to be taken from. */
export class JobItemUsage {
  /** Whether the screen shows the places. */
  expanded = false;

  constructor(
    readonly item: ItemEntity,
    readonly usageList: JobItemEntity[],
  ) {}

  get total(): number {
    return sumQuantities(this.usageList);
  }

  /** Every line of an item carries the item's whole stock. */
  get sparePartStock(): number {
    return this.usageList[0]?.sparePartStock ?? 0;
  }
}
