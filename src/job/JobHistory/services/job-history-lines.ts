import { isPending } from '@/shared/changeLog/services/pending-statements';
import { statement, type SqlStatement } from '@/tools/database/sql';
import type { JobHistoryItemEntity } from '../model/job-history-item.entity';
import type { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import type { JobHistoryResponseEntity } from '../model/job-history-response.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { toQuantity } from './job-history-totals';

/** Sums of fractions are never exact. */
const SMALLEST_AMOUNT = 1e-6;

/** What the server has booked on a registration. It may leave out much of a line, its guid too. */
export interface BookedLines {
  resources?: Partial<JobHistoryResourceEntity>[];
  items?: Partial<JobHistoryItemEntity>[];
  responses?: Partial<JobHistoryResponseEntity>[];
}

export interface BookedHistory extends BookedLines {
  isFinal: boolean;
}

type OwnLines = Pick<JobHistoryEntity, 'resources' | 'items' | 'responses'>;

/** Hours, an item or a remark, here or on the server. */
interface Line {
  guid?: string | null;
  /** The resource, the item or the author: whatever changes, these stay. */
  names: (string | null | undefined)[];
  /** The day or the warehouse. */
  place?: string | null;
  amount: number;
}

/** A line of the registration on the device. */
interface OwnLine extends Line {
  guid: string;
  /** The amount at the server's last word. */
  before: number;
  /** Whether the server may have it. */
  mayBeThere: boolean;
  isChanged: boolean;
  isDeleted: boolean;
}

interface Kind<Entry> {
  list: 'resources' | 'items' | 'responses';
  table: string;
  /** Where the amount at the server's last word stands. */
  knownAmount?: string;
  describe(entry: Partial<Entry>): Line;
  getBefore(entry: Entry): number | null | undefined;
}

const hours: Kind<JobHistoryResourceEntity> = {
  list: 'resources',
  table: 'jobHistoryResource',
  knownAmount: 'apiManhour',
  describe: ({ guid, resourceNo, resourceDoneDate, manhour }) => ({
    guid,
    names: [resourceNo],
    place: resourceDoneDate?.slice(0, 10),
    amount: manhour ?? 0,
  }),
  getBefore: ({ apiManhour }) => apiManhour,
};

const usedItems: Kind<JobHistoryItemEntity> = {
  list: 'items',
  table: 'jobHistoryItem',
  knownAmount: 'apiQuantity',
  describe: ({ guid, itemGuid, itemNo, warehouseGuid, locationNo, quantity }) => ({
    guid,
    names: [itemGuid, itemNo],
    place: `${warehouseGuid ?? ''} ${locationNo ?? ''}`,
    amount: toQuantity(quantity),
  }),
  getBefore: ({ apiQuantity }) => apiQuantity,
};

const remarks: Kind<JobHistoryResponseEntity> = {
  list: 'responses',
  table: 'jobHistoryResponse',
  describe: ({ guid, createUserGuid }) => ({ guid, names: [createUserGuid], amount: 0 }),
  getBefore: () => 0,
};

const KINDS = [hours, usedItems, remarks] as Kind<{
  guid: string;
  createdOnClient?: boolean;
  deleted?: boolean | null;
}>[];

const isSame = (a: number, b: number) => Math.abs(a - b) < SMALLEST_AMOUNT;

type Guids = ReadonlySet<string>;

/** A changed line, and what the server has of it. */
interface Known {
  kind: (typeof KINDS)[number];
  line: OwnLine;
  there?: Line;
}

/**
 * What the server has of the changed lines. It may name what was made here by guids of its own, or name none:
 * then the resource or the item tells, and of several lines the amount, the day and the place.
 */
function findChanged(
  jobHistory: OwnLines,
  booked: BookedLines,
  changed: Guids,
  sent: Guids,
): Known[] {
  return KINDS.flatMap((kind) => {
    const lines = (jobHistory[kind.list] ?? []).map((entry): OwnLine => {
      const { guid, createdOnClient, deleted } = entry;
      const line = kind.describe(entry);
      return {
        ...line,
        guid,
        amount: deleted ? 0 : line.amount,
        before: kind.getBefore(entry) ?? 0,
        mayBeThere: !createdOnClient || sent.has(guid),
        isChanged: changed.has(guid),
        isDeleted: !!deleted,
      };
    });
    // What is left here finds its like first, and what was deleted for good finds none.
    const own = [
      ...lines.filter(({ isDeleted }) => !isDeleted),
      ...lines.filter(({ isDeleted, isChanged }) => isDeleted && isChanged),
    ];
    const there = booked[kind.list]?.map((entry) => kind.describe(entry));
    if (!there) return [];
    const found = match(own, there);
    return own.flatMap((line) =>
      line.isChanged ? { kind, line, there: found.get(line.guid) } : [],
    );
  });
}

/** The server's line for each of ours, by our guids: the surest first. */
function match(own: readonly OwnLine[], there: readonly Line[]): Map<string, Line> {
  const found = new Map<string, Line>();
  const left = new Set(there);
  const take = (isMeant: (line: OwnLine, other: Line) => boolean) => {
    for (const line of own) {
      const other = found.has(line.guid) ? undefined : [...left].find((it) => isMeant(line, it));
      if (!other) continue;
      found.set(line.guid, other);
      left.delete(other);
    }
  };
  const isNamesake = (line: OwnLine, { names }: Line) =>
    line.mayBeThere && line.names.some((name, index) => !!name && name === names[index]);
  const has = (getAmount: (line: OwnLine) => number) => (line: OwnLine, other: Line) =>
    isNamesake(line, other) && isSame(getAmount(line), other.amount);

  take((line, { guid }) => line.guid === guid);
  take((line, other) => !line.isChanged && has(({ amount }) => amount)(line, other));
  // The server adds a change each time it comes: once, not yet, or twice. Another line may have the same amount:
  // those that must be there are found before those that need not.
  const mustBeThere = ({ before, isDeleted }: OwnLine) => before > 0 && !isDeleted;
  for (const isMeant of [mustBeThere, () => true]) {
    for (const times of [1, 0, 2]) {
      const hasAmount = has((line) => amountAfter(line, times));
      take((line, other) => isMeant(line) && hasAmount(line, other));
    }
  }
  // Changed again since it was sent, it has an amount there that nobody here knows any more. Of a deleted one
  // that the server had, nothing is left: another line is somebody else's.
  const isLeft = (line: OwnLine) => line.before === 0 || mustBeThere(line);
  take((line, other) => isLeft(line) && isNamesake(line, other) && line.place === other.place);
  take((line, other) => line.isChanged && mustBeThere(line) && isNamesake(line, other));
  return found;
}

function amountAfter({ before, amount }: OwnLine, times: number): number {
  return before + times * (amount - before);
}

/**
 * The server's own records have told what it has: from that the changes are counted that wait, and by the
 * server's guids they go. Of the changed lines only those that were `sent` can be there.
 */
export function acceptBooked(
  jobHistory: OwnLines,
  booked: BookedLines,
  changed: Guids,
  sent: Guids,
): SqlStatement[] {
  return findChanged(jobHistory, booked, changed, sent).flatMap(({ kind, line, there }) => {
    // Nothing is left to delete, and a server may take a line that has come in its place for the deleted one.
    if (!there && line.isDeleted) {
      return [statement(`DELETE FROM changeLog WHERE objectGuid = ? AND ${isPending}`, line.guid)];
    }
    // What was made here and has not arrived goes once more as it was made.
    if (!there && line.before === 0) return [];
    const { table, knownAmount } = kind;
    const guid = there?.guid ?? line.guid;
    return [
      statement(
        `UPDATE OR REPLACE ${table} SET guid = ?, createdOnClient = 0 WHERE guid = ?`,
        guid,
        line.guid,
      ),
      statement('UPDATE changeLog SET objectGuid = ? WHERE objectGuid = ?', guid, line.guid),
      ...(knownAmount
        ? [
            statement(
              `UPDATE ${table} SET ${knownAmount} = ? WHERE guid = ?`,
              there?.amount ?? 0,
              guid,
            ),
          ]
        : []),
    ];
  });
}

/** Whether the server has each amount that was sent as it is here. */
export function hasAllAmounts(jobHistory: OwnLines, booked: BookedLines, sent: Guids): boolean {
  return findChanged(jobHistory, booked, sent, sent).every(({ line, there }) =>
    isSame(there?.amount ?? 0, line.amount),
  );
}

/** Whether the server has added a change a second time: networks repeat requests by themselves. */
export function isBookedTwice(jobHistory: OwnLines, booked: BookedLines, sent: Guids): boolean {
  return findChanged(jobHistory, booked, sent, sent).some(
    ({ line, there }) =>
      !!there &&
      !isSame(line.before, line.amount) &&
      !isSame(line.amount, 0) &&
      isSame(there.amount, amountAfter(line, 2)),
  );
}
