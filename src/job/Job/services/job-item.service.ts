import { Injectable } from '@angular/core';
import { ItemEntity } from '@/job/item/model/item.entity';
import { groupBy, isNullOrEmpty } from '@/tools/values';
import { JobItemUsage } from '../model/job-item-usage';
import type { JobItemEntity } from '../model/job-item.entity';
import type { JobEntity } from '../model/job.entity';

/** The items that are planned for a job. */
@Injectable({ providedIn: 'root' })
export class JobItemService {
  /** One entry for each item, in the order of the job's lines. */
  getItemUsage({ items }: JobEntity, onlyExpectedItems = false): JobItemUsage[] {
    const lines = (items ?? []).filter((line) => !onlyExpectedItems || line.expectedItem);
    return [...groupBy(lines, 'itemGuid').values()].map(
      (group) => new JobItemUsage(getItem(group[0]), sortByPlace(group)),
    );
  }
}

function getItem({ item, itemNo, itemName: name }: JobItemEntity): ItemEntity {
  return item ?? Object.assign(new ItemEntity(), { itemNo, name });
}

/** What is not taken from stock comes first, and only once. */
function sortByPlace(lines: JobItemEntity[]): JobItemEntity[] {
  const isFromStock = (line: JobItemEntity) => !isNullOrEmpty(line.warehouseGuid);
  const notFromStock = lines.filter((line) => !isFromStock(line));
  return [...notFromStock.slice(0, 1), ...lines.filter(isFromStock)];
}
