import type { JobHistoryItemEntity } from '../model/job-history-item.entity';
import type { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import type { BookedAmounts } from './job-history-database.service';
import { toQuantity } from './job-history-totals';

/** Sums of fractions are never exact. */
const SMALLEST_AMOUNT = 1e-6;

/** The server adds what it receives to what it has: hours and quantities go as differences. */
export function getPendingManhours({ manhour, apiManhour }: JobHistoryResourceEntity): number {
  return (manhour ?? 0) - (apiManhour ?? 0);
}

/** With a deleted line goes the quantity that the server has to take back. */
export function getPendingQuantity(line: JobHistoryItemEntity): number {
  const { apiQuantity, createdOnClient, deleted } = line;
  const quantity = toQuantity(line.quantity);
  if (!deleted) return quantity - (apiQuantity ?? 0);
  return apiQuantity ?? (createdOnClient ? 0 : quantity);
}

/** Keeps what the server does not have yet: the changed entries. */
export function keepChanges(jobHistory: JobHistoryEntity, changed: ReadonlySet<string>): void {
  const pick = <T extends { guid: string }>(entries: T[] | undefined) =>
    (entries ?? []).filter(({ guid }) => changed.has(guid));

  jobHistory.responses = pick(jobHistory.responses);
  jobHistory.jobHistoryPictures = pick(jobHistory.jobHistoryPictures);
  jobHistory.resources = pick(jobHistory.resources);
  for (const hours of jobHistory.resources) hours.manhour = getPendingManhours(hours);
  jobHistory.items = pick(jobHistory.items);
  for (const line of jobHistory.items) {
    line.quantity = getPendingQuantity(line);
    delete line.item;
    delete line.warehouse;
  }
}

/** The differences that were sent, each with what the server had before. */
function listDifferences({ resources, items }: JobHistoryEntity) {
  const hours = (resources ?? []).map((line) => ({
    ...line,
    before: line.apiManhour ?? 0,
    added: line.manhour ?? 0,
  }));
  const quantities = (items ?? []).map((line) => ({
    ...line,
    before: line.apiQuantity ?? 0,
    added: line.quantity ?? 0,
  }));
  return [...hours, ...quantities].filter(({ added, deleted }) => added !== 0 && !deleted);
}

export function hasDifferences(sent: JobHistoryEntity): boolean {
  return listDifferences(sent).length > 0;
}

/** Whether the server has added a difference a second time. */
export function isBookedTwice(sent: JobHistoryEntity, { resources, items }: BookedAmounts) {
  const booked = new Map([
    ...resources.map(({ guid, manhour }) => [guid, manhour] as const),
    ...items.map(({ guid, quantity }) => [guid, quantity] as const),
  ]);
  return listDifferences(sent).some(
    ({ guid, before, added }) =>
      Math.abs((booked.get(guid) ?? before) - before - 2 * added) < SMALLEST_AMOUNT,
  );
}
