import type { JobEntity } from '../model/job.entity';

/** Hours, an item or a remark of a registration that stays as it is here, because the server lacks a change. */
export interface HeldLine {
  guid: string;
  jobHistoryGuid: string;
  /** The resource, the item or the author. */
  name: string | null;
  amount: number | null;
  /** The amount at the server's last word. */
  apiAmount: number | null;
}

interface DeliveredLine {
  guid: string;
  name: string | null | undefined;
  amount?: number | null;
}

/**
 * The server may have taken a line, given it a guid of its own, and its answer was lost. Then ours stays
 * until the next run has asked, and the server's copy must not stand beside it.
 */
export function leaveOutCopies(jobs: readonly JobEntity[], held: readonly HeldLine[]): void {
  for (const { jobHistory } of held.length > 0 ? jobs : []) {
    const ofHistory = held.filter(({ jobHistoryGuid }) => jobHistoryGuid === jobHistory?.guid);
    if (!jobHistory || ofHistory.length === 0) continue;
    const { resources, items, responses } = jobHistory;
    jobHistory.resources = withoutCopies(resources, ofHistory, (line) => ({
      guid: line.guid,
      name: line.resourceNo,
      amount: line.manhour,
    }));
    jobHistory.items = withoutCopies(items, ofHistory, (line) => ({
      guid: line.guid,
      name: line.itemGuid,
      amount: line.quantity,
    }));
    jobHistory.responses = withoutCopies(responses, ofHistory, (line) => ({
      guid: line.guid,
      name: line.createUserGuid,
    }));
  }
}

function withoutCopies<Line>(
  lines: Line[] | undefined,
  held: HeldLine[],
  describe: (line: Line) => DeliveredLine,
): Line[] | undefined {
  const delivered = new Set(lines?.map((line) => describe(line).guid));
  const known = new Set(held.map(({ guid }) => guid));
  const unnamed = held.filter(({ guid }) => !delivered.has(guid));
  return lines?.filter((line) => {
    const { guid, name, amount = null } = describe(line);
    const index = unnamed.findIndex(
      (ours) => ours.name === name && [ours.amount, ours.apiAmount].includes(amount),
    );
    if (known.has(guid) || index < 0) return true;
    unnamed.splice(index, 1);
    return false;
  });
}
