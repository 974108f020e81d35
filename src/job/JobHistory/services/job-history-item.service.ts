import { Injectable, inject } from '@angular/core';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { ItemEntity } from '@/job/item/model/item.entity';
import type { ItemWarehouseEntity } from '@/job/item/model/item-warehouse.entity';
import { ItemService } from '@/job/item/services/item.service';
import { where } from '@/tools/database/sql';
import type { FoundRows } from '@/tools/found-rows';
import { newGuid } from '@/tools/guid';
import { groupBy, isNullOrEmpty } from '@/tools/values';
import { JobHistoryItemEntity } from '../model/job-history-item.entity';
import { isSamePlace, JobHistoryItemUsage } from '../model/job-history-item-usage';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { roundSum, toQuantity, withoutDeleted } from './job-history-totals';

/** The items that were used on a job: one line for each place that an item came from. */
@Injectable({ providedIn: 'root' })
export class JobHistoryItemService {
  private readonly items = inject(ItemService);
  private readonly changeLog = inject(JobChangeLogService);

  /** What was used so far, by item. A line shows what came from its warehouse, the rest stands apart. */
  getItemUsage(jobHistory: JobHistoryEntity): JobHistoryItemUsage[] {
    const groups = [...groupBy(withoutDeleted(jobHistory.items), 'itemGuid').values()];
    return groups.map((lines) => {
      const item = getItem(lines[0]);
      const fromStock = lines.filter((line) => line.hasWarehouse());
      const excess = fromStock.reduce((sum, line) => sum + takeExcess(line), 0);
      const notFromStock = lines.filter((line) => !line.hasWarehouse());
      if (excess > 0) {
        if (notFromStock.length === 0) notFromStock.push(createJobHistoryItem(jobHistory, item));
        const [rest] = notFromStock;
        rest.quantity = roundSum(toQuantity(rest.quantity) + excess);
        join(jobHistory, rest);
      }
      // Whatever counts for the total must be there to be corrected, and what is left of an item to be deleted.
      const counted = notFromStock.filter(({ quantity }) => toQuantity(quantity) > 0);
      const shown = [...counted, ...fromStock];
      return new JobHistoryItemUsage(item, shown.length > 0 ? shown : notFromStock);
    });
  }

  /** Items of the job's unit by a text or a scanned code; an empty text finds all of them. */
  async search(
    job: JobEntity,
    jobHistory: JobHistoryEntity,
    text: string,
    isQr: boolean,
  ): Promise<FoundRows<JobHistoryItemUsage>> {
    const ofUnit = where('item.unitGuid = :unitGuid', { unitGuid: jobHistory.unitGuid ?? '' });
    const items = await this.items.searchLikeForJob(text, ofUnit, isQr, job.guid);
    return items.convert((read) => this.listPlaces(job, jobHistory, read)).withFirst();
  }

  /** The same for given items, such as those that the job expects. */
  async listPlaces(job: JobEntity, jobHistory: JobHistoryEntity, items: readonly ItemEntity[]) {
    const usages = await this.buildItemUsageSearchList(jobHistory, items);
    this.setEstimatedQuantity(job, usages);
    return usages;
  }

  /** Every place from which the items can be taken, with what was taken from there so far. */
  async buildItemUsageSearchList(
    jobHistory: JobHistoryEntity,
    items: readonly ItemEntity[],
  ): Promise<JobHistoryItemUsage[]> {
    if (items.length === 0) return [];
    const guids = items.map(({ guid }) => guid);
    const places = await this.items.getItemWarehouses(guids);
    const placesOf = groupBy(places, 'guidForMainObject');
    const linesOf = groupBy(withoutDeleted(jobHistory.items), 'itemGuid');
    return items.map((item) => {
      const lines = linesOf.get(item.guid) ?? [];
      return new JobHistoryItemUsage(item, [
        getJobHistoryItemWithNoWarehouse(item, lines, jobHistory),
        ...(placesOf.get(item.guid) ?? []).map((place) =>
          getJobHistoryItemWithWarehouse(item, place, lines, jobHistory),
        ),
      ]);
    });
  }

  /** Adds what the job has planned. */
  setEstimatedQuantity({ items }: JobEntity, usages: JobHistoryItemUsage[]): void {
    const usageOf = new Map(usages.map((usage) => [usage.item.guid, usage]));
    for (const { itemGuid, quantity, expectedItem } of items ?? []) {
      const usage = usageOf.get(itemGuid ?? '');
      const kind = expectedItem ? 'estimatedQuantity' : 'componentQuantity';
      if (usage) usage[kind] = (usage[kind] ?? 0) + toQuantity(quantity);
    }
  }

  /** The new amount stands on the line already. */
  async updateJobHistoryItemWithNewAmount(
    jobHistory: JobHistoryEntity,
    line: JobHistoryItemEntity,
    createMode: boolean,
  ): Promise<void> {
    if (line.hasWarehouse()) line.quantityFromStock = line.quantity;
    join(jobHistory, line);
    if (!createMode) await this.storeLinesOfItem(jobHistory, line);
    else if (toQuantity(line.quantity) === 0) leave(jobHistory, line);
  }

  async deleteJobHistoryItem(
    jobHistory: JobHistoryEntity,
    line: JobHistoryItemEntity,
    createMode: boolean,
  ): Promise<void> {
    line.deleted = true;
    if (!createMode) return this.storeLinesOfItem(jobHistory, line);
    leave(jobHistory, line);
  }

  /**
   * What stands apart for the user may still lie on another line in the table: all are stored. A line that was
   * deleted before is not: the server may have taken its quantity back already.
   */
  private storeLinesOfItem(
    { items }: JobHistoryEntity,
    { guid, itemGuid }: JobHistoryItemEntity,
  ): Promise<void> {
    const lines = (items ?? []).filter(
      (line) => line.itemGuid === itemGuid && (!line.deleted || line.guid === guid),
    );
    return this.changeLog.insertChangeLogForJobHistoryItem(...lines);
  }
}

/** Leaves on the line what came from its warehouse, and returns what did not. */
function takeExcess(line: JobHistoryItemEntity): number {
  const excess = roundSum(toQuantity(line.quantity) - toQuantity(line.quantityFromStock));
  if (excess <= 0) return 0;
  line.quantity = line.quantityFromStock;
  return excess;
}

function getJobHistoryItemWithNoWarehouse(
  item: ItemEntity,
  lines: JobHistoryItemEntity[],
  jobHistory: JobHistoryEntity,
): JobHistoryItemEntity {
  return lines.find((line) => !line.hasWarehouse()) ?? createJobHistoryItem(jobHistory, item);
}

function getJobHistoryItemWithWarehouse(
  item: ItemEntity,
  place: ItemWarehouseEntity,
  lines: JobHistoryItemEntity[],
  jobHistory: JobHistoryEntity,
): JobHistoryItemEntity {
  const { guidForReferencedObject: warehouseGuid, locationNo } = place;
  const line = lines.find((each) => isSamePlace(each, { warehouseGuid, locationNo }));
  return line ?? createJobHistoryItem(jobHistory, item, place);
}

/** An item that the device lacks goes by what the line says of it. */
function getItem({ item, itemGuid, itemNo, itemName }: JobHistoryItemEntity): ItemEntity {
  return item ?? Object.assign(new ItemEntity(), { guid: itemGuid, itemNo, name: itemName });
}

/** It joins the job history with its first amount. */
function createJobHistoryItem(
  { guid: jobHistoryGuid, unitGuid }: JobHistoryEntity,
  item: ItemEntity,
  place?: ItemWarehouseEntity,
): JobHistoryItemEntity {
  const { warehouse, guidForReferencedObject, location, locationNo, locationName } = place ?? {};
  return Object.assign(new JobHistoryItemEntity(), {
    guid: newGuid(),
    jobHistoryGuid,
    unitGuid,
    item,
    itemGuid: item.guid,
    itemNo: item.itemNo,
    itemName: item.name,
    createdOnClient: true,
    ...(isNullOrEmpty(warehouse?.guid)
      ? {}
      : { warehouse, warehouseGuid: guidForReferencedObject }),
    location,
    locationNo,
    locationName,
  });
}

function join(jobHistory: JobHistoryEntity, line: JobHistoryItemEntity): void {
  const isThere = jobHistory.items?.some(({ guid }) => guid === line.guid);
  if (!isThere) (jobHistory.items ??= []).push(line);
}

function leave(jobHistory: JobHistoryEntity, line: JobHistoryItemEntity): void {
  jobHistory.items = jobHistory.items?.filter(({ guid }) => guid !== line.guid);
}
