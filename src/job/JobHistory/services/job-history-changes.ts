import { getPendingManhours, getPendingQuantity } from '@/job/Job/services/job-changes';
import type { JobHistoryEntity } from '../model/job-history.entity';

/** Keeps what the server does not have yet: the changed entries, with hours and quantities as differences. */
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
