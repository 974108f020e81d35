import { isNullOrEmpty } from '@/tools/values';
import type { JobHistoryItemEntity } from '../model/job-history-item.entity';
import type { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';

type Entry = { deleted?: boolean | null };

/** The entries that count; a deleted one stays stored until the server knows. */
export function withoutDeleted<T extends Entry>(entries: T[] | null | undefined): T[] {
  return (entries ?? []).filter(({ deleted }) => !deleted);
}

export function sumManhours(registrations: { manhour?: number | null }[]): number {
  return registrations.reduce((sum, { manhour }) => sum + (manhour ?? 0), 0);
}

/** Sums quantities as people do: 0.1 and 0.2 are 0.3. What is no number counts 0. */
export function sumQuantities(lines: (Entry & { quantity?: unknown })[]): number {
  return roundSum(
    withoutDeleted(lines).reduce((total, line) => total + toQuantity(line.quantity), 0),
  );
}

/** Takes off what binary fractions leave behind. */
export function roundSum(sum: number): number {
  return Math.round(sum * 1e12) / 1e12;
}

/** An amount may still be the text that the user has typed. */
export function toQuantity(value: unknown): number {
  const quantity = Number(value);
  return Number.isFinite(quantity) ? quantity : 0;
}

/** The server adds what it receives to what it has: hours and quantities go as differences. */
export function getPendingManhours({ manhour, apiManhour }: JobHistoryResourceEntity): number {
  return (manhour ?? 0) - (apiManhour ?? 0);
}

/** With a deleted line goes the quantity that the server has to take back. */
export function getPendingQuantity(
  line: Pick<JobHistoryItemEntity, 'apiQuantity' | 'createdOnClient' | 'deleted' | 'quantity'>,
): number {
  const { apiQuantity, createdOnClient, deleted } = line;
  const quantity = toQuantity(line.quantity);
  if (!deleted) return roundSum(quantity - (apiQuantity ?? 0));
  return apiQuantity ?? (createdOnClient ? 0 : quantity);
}

/** A remark of blanks is one. */
export function hasRemark({ remark, responses }: JobHistoryEntity): boolean {
  return !isNullOrEmpty(remark) || withoutDeleted(responses).length > 0;
}
