import type { JobHistoryItemEntity } from '@/job/JobHistory/model/job-history-item.entity';
import type { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import { toQuantity } from '@/job/JobHistory/services/job-history-totals';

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
