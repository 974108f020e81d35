import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import { isPending } from '@/shared/changeLog/services/pending-statements';
import { statement, type SqlStatement } from '@/tools/database/sql';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { LINE_KINDS, readAmount, type LineKind, type Signs } from './job-history-kinds';

/** Sums of fractions are never exact. */
const SMALLEST_AMOUNT = 1e-6;

/** What the server has booked on a registration. It may leave out much of a line, its guid too. */
export type BookedLines = {
  [List in LineKind['list']]?: Partial<NonNullable<JobHistoryEntity[List]>[number]>[];
};

export type BookedHistory = BookedLines & { isFinal: boolean };

type OwnLines = Pick<JobHistoryEntity, LineKind['list']>;

/** Hours, an item or a remark, here or on the server. */
interface Line extends Signs {
  guid?: string | null;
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

const isSame = (a: number, b: number) => Math.abs(a - b) < SMALLEST_AMOUNT;

type Guids = ReadonlySet<string>;

/** A changed line, and what the server has of it. */
interface Known {
  kind: LineKind;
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
  return LINE_KINDS.flatMap((kind) => {
    const [now, known] = kind.amounts ?? [];
    const lines = (jobHistory[kind.list] ?? []).map((entry): OwnLine => {
      const { guid, createdOnClient, deleted } = entry;
      return {
        ...kind.getSigns(entry),
        guid,
        amount: deleted ? 0 : readAmount(entry, now),
        before: readAmount(entry, known),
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
    const there = booked[kind.list]?.map((entry): Line => {
      return { ...kind.getSigns(entry), guid: entry.guid, amount: readAmount(entry, now) };
    });
    if (!there) return [];
    const found = match(own, there);
    return own.flatMap((line) =>
      line.isChanged ? { kind, line, there: found.get(line.guid) } : [],
    );
  });
}

/** By these the server's line is found that is ours: the surest first. */
const MATCHES: ((ours: OwnLine, theirs: Line) => boolean)[] = [
  ({ guid }, theirs) => guid === theirs.guid,
  (ours, theirs) => !ours.isChanged && isLike(ours, theirs, ours.amount),
  // The server adds a change each time it comes: once, not yet, or twice. Another line may have the same amount:
  // those that must be there are found before those that need not.
  ...[mustBeThere, () => true].flatMap((isMeant) =>
    [1, 0, 2].map(
      (times) => (ours: OwnLine, theirs: Line) =>
        isMeant(ours) && isLike(ours, theirs, amountAfter(ours, times)),
    ),
  ),
  // Changed again since it was sent, it has an amount there that nobody here knows any more. Of a deleted one
  // that the server had, nothing is left: another line is somebody else's.
  (ours, theirs) =>
    (ours.before === 0 || mustBeThere(ours)) &&
    isNamesake(ours, theirs) &&
    ours.place === theirs.place,
  (ours, theirs) => ours.isChanged && mustBeThere(ours) && isNamesake(ours, theirs),
];

/** The server's line for each of ours, by our guids. */
function match(own: readonly OwnLine[], there: readonly Line[]): Map<string, Line> {
  const found = new Map<string, Line>();
  const left = new Set(there);
  for (const isMatch of MATCHES) {
    for (const ours of own) {
      const theirs = found.has(ours.guid) ? undefined : [...left].find((it) => isMatch(ours, it));
      if (!theirs) continue;
      found.set(ours.guid, theirs);
      left.delete(theirs);
    }
  }
  return found;
}

function isNamesake({ mayBeThere, names }: OwnLine, theirs: Line): boolean {
  return mayBeThere && names.some((name, index) => !!name && name === theirs.names[index]);
}

function isLike(ours: OwnLine, theirs: Line, amount: number): boolean {
  return isNamesake(ours, theirs) && isSame(amount, theirs.amount);
}

function mustBeThere({ before, isDeleted }: OwnLine): boolean {
  return before > 0 && !isDeleted;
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
    const { table, amounts } = kind;
    const guid = there?.guid ?? line.guid;
    return [
      statement(
        `UPDATE OR REPLACE ${table} SET guid = ?, createdOnClient = 0 WHERE guid = ?`,
        guid,
        line.guid,
      ),
      statement('UPDATE changeLog SET objectGuid = ? WHERE objectGuid = ?', guid, line.guid),
      ...(amounts
        ? [
            statement(
              `UPDATE ${table} SET ${amounts[1]} = ? WHERE guid = ?`,
              there?.amount ?? 0,
              guid,
            ),
          ]
        : []),
    ];
  });
}

/**
 * Amounts that were taken, and to which the server has added an earlier attempt that came late. Any other sum is a
 * correction by the office.
 */
export function findAddedLate(
  jobHistory: OwnLines,
  booked: BookedLines,
  taken: readonly ChangeLogEntity[],
): ChangeLogEntity[] {
  const guids = new Set(taken.map(({ objectGuid }) => objectGuid));
  const known = findChanged(jobHistory, booked, guids, guids);
  return taken.filter(({ objectGuid, changeValue }) =>
    known.some(
      ({ line, there }) =>
        line.guid === objectGuid && isSame(there?.amount ?? 0, line.amount + (changeValue ?? 0)),
    ),
  );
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
