import type { JobHistoryItemEntity } from '../model/job-history-item.entity';
import type { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { roundSum, toQuantity } from './job-history-totals';

/** Sums of fractions are never exact. */
const SMALLEST_AMOUNT = 1e-6;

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

/** A registration as the server reads it. */
export type JobHistoryToSend = Omit<JobHistoryEntity, 'items'> & { items?: { guid: string }[] };

/** Of a registration that the server has, only what it does not have yet goes: the changed entries. */
export function toChanges(
  jobHistory: JobHistoryEntity,
  changed: ReadonlySet<string>,
): JobHistoryToSend {
  const pick = <T extends { guid: string }>(entries: T[] | undefined) =>
    (entries ?? []).filter(({ guid }) => changed.has(guid));

  return {
    ...jobHistory,
    responses: pick(jobHistory.responses),
    jobHistoryPictures: pick(jobHistory.jobHistoryPictures),
    resources: pick(jobHistory.resources).map((hours) => ({
      ...hours,
      manhour: getPendingManhours(hours),
    })),
    items: pick(jobHistory.items).map(({ item: _, warehouse: __, ...line }) => ({
      ...line,
      quantity: getPendingQuantity(line),
    })),
  };
}

/**
 * A registration made on the device goes whole, as often as need be. Its lines go as they were made, also
 * when the server has had them: it would add lines of its own once more.
 */
export function asMadeHere(jobHistory: JobHistoryEntity): JobHistoryToSend {
  const made = { createdOnClient: true };
  return {
    ...jobHistory,
    // Stored as nothing, they are empty texts to the server.
    remark: jobHistory.remark ?? '',
    jobTaskRemarks: jobHistory.jobTaskRemarks ?? '',
    responses: jobHistory.responses?.map((remark) => ({ ...remark, ...made })),
    resources: jobHistory.resources?.map((hours) => ({ ...hours, ...made, apiManhour: null })),
    items: jobHistory.items?.map((line) => ({ ...line, ...made, apiQuantity: null })),
  };
}

/** An amount that the server has. The viewer need not say on which line it stands. */
interface BookedLine {
  guid?: string | null;
}
interface BookedHours extends BookedLine {
  resourceNo?: string | null;
  manhour?: number | null;
}
interface BookedItem extends BookedLine {
  itemNo?: string | null;
  quantity?: number | null;
}

/** What the server has of a registration. */
export interface BookedHistory {
  isFinal: boolean;
  resources: BookedHours[];
  items: BookedItem[];
}

/** A line of the registration with its amount at the server's last word, and now. */
interface Line {
  guid: string;
  name: string;
  before: number;
  after: number;
}

/** The server's amounts by the guids of the lines. */
export type Amounts = Map<string, number>;

function listHours({ resources }: JobHistoryEntity): Line[] {
  return (resources ?? []).map(({ guid, resourceNo, manhour, apiManhour, deleted }) => ({
    guid,
    name: resourceNo ?? '',
    before: apiManhour ?? 0,
    after: deleted ? 0 : (manhour ?? 0),
  }));
}

function listItems({ items }: JobHistoryEntity): Line[] {
  return (items ?? []).map(({ guid, itemNo, quantity, apiQuantity, deleted }) => ({
    guid,
    name: itemNo ?? '',
    before: apiQuantity ?? 0,
    after: deleted ? 0 : toQuantity(quantity),
  }));
}

const isSame = (a: number, b: number) => Math.abs(a - b) < SMALLEST_AMOUNT;

const isChanged = ({ before, after }: Line) => !isSame(before, after);

/** The guids of entries with a change that the server does not have, as far as one knows. */
export type Changed = ReadonlySet<string>;

export function hasChangedHours({ resources }: JobHistoryEntity, changed: Changed): boolean {
  return !!resources?.some(({ guid }) => changed.has(guid));
}

export function hasChangedItems({ items }: JobHistoryEntity, changed: Changed): boolean {
  return !!items?.some(({ guid }) => changed.has(guid));
}

/** With nothing to add, a registration can be sent any number of times. */
export function hasChangedAmounts(jobHistory: JobHistoryEntity, changed: Changed): boolean {
  return hasChangedHours(jobHistory, changed) || hasChangedItems(jobHistory, changed);
}

/** The server's amounts by line, or nothing when they cannot be told apart. */
export function readAmounts(
  jobHistory: JobHistoryEntity,
  changed: Changed,
  { resources, items }: BookedHistory,
  isClosed = false,
): Amounts | undefined {
  const hours = assign(
    listHours(jobHistory),
    changed,
    resources.map(({ guid, resourceNo, manhour }) => ({
      guid,
      name: resourceNo,
      amount: manhour,
    })),
    isClosed,
  );
  const quantities = assign(
    listItems(jobHistory),
    changed,
    items.map(({ guid, itemNo, quantity }) => ({ guid, name: itemNo, amount: quantity })),
    isClosed,
  );
  return hours && quantities && new Map([...hours, ...quantities]);
}

interface BookedAmount extends BookedLine {
  name?: string | null;
  amount?: number | null;
}

function assign(
  lines: Line[],
  changed: Changed,
  booked: BookedAmount[],
  isClosed: boolean,
): Amounts | undefined {
  if (!lines.some(({ guid }) => changed.has(guid))) return new Map();
  if (booked.every(({ guid }) => guid)) return assignByGuid(lines, booked, isClosed);
  const sumOf = (name: string, amounts: { name?: string | null; amount?: number | null }[]) =>
    amounts.reduce((sum, each) => sum + ((each.name ?? '') === name ? (each.amount ?? 0) : 0), 0);
  // Without guids the sums for each resource or item tell how often the changes have arrived.
  const haveArrived = (times: number) =>
    lines.every(({ name }) => {
      const expected = lines.map((line) => ({ name: line.name, amount: amountAfter(line, times) }));
      return isSame(sumOf(name, booked), sumOf(name, expected));
    });
  const arrivals = [0, 1, 2].find(haveArrived);
  // Changes that level each other out show nothing.
  const isUncertain = arrivals === 0 && lines.some(isChanged) && haveArrived(1);
  if (arrivals === undefined || isUncertain) return undefined;
  return new Map(
    lines
      .map((line): [string, number] => [line.guid, amountAfter(line, arrivals)])
      .filter(([, amount]) => !isSame(amount, 0)),
  );
}

/**
 * A server may keep a line that was made here under a guid of its own: name and amount tell which it is. A
 * line of which it has never told goes once more as it was made, and is not looked for while it can go.
 */
function assignByGuid(lines: Line[], booked: BookedAmount[], isClosed: boolean): Amounts {
  const amounts = new Map(booked.map(({ guid, amount }) => [guid!, amount ?? 0]));
  const ours = new Set(lines.map(({ guid }) => guid));
  const renamed = booked.filter(({ guid }) => !ours.has(guid!));
  const isSought = ({ guid, before, after }: Line) =>
    !amounts.has(guid) && (before > 0 || (isClosed && after > 0));
  for (const line of lines.filter(isSought)) {
    const isSameName = renamed.filter(({ name }) => (name ?? '') === line.name);
    const found = [1, 0, 2]
      .map((times) => amountAfter(line, times))
      .flatMap((sum) => isSameName.find(({ amount }) => isSame(sum, amount ?? 0)) ?? [])[0];
    if (!found) continue;
    amounts.set(line.guid, found.amount ?? 0);
    renamed.splice(renamed.indexOf(found), 1);
  }
  return amounts;
}

/** The server adds a change each time it comes; a line that was deleted stays away. */
function amountAfter({ before, after }: Line, times: number): number {
  if (times === 2 && isSame(after, 0)) return 0;
  return before + times * (after - before);
}

/** Whether the server has each changed amount as it is here. */
export function hasAllAmounts(
  jobHistory: JobHistoryEntity,
  changed: Changed,
  amounts: Amounts,
): boolean {
  return listLines(jobHistory)
    .filter(({ guid }) => changed.has(guid))
    .every(({ guid, after }) => isSame(amounts.get(guid) ?? 0, after));
}

/** Whether a line was made and deleted here between two answers: the server may have it under any guid. */
export function takesBackUnheard(
  { resources, items }: JobHistoryEntity,
  changed: Changed,
): boolean {
  return [...(resources ?? []), ...(items ?? [])].some(
    ({ guid, createdOnClient, deleted }) => changed.has(guid) && createdOnClient && deleted,
  );
}

/** Whether the server has added a change a second time: networks repeat requests by themselves. */
export function isBookedTwice(
  jobHistory: JobHistoryEntity,
  changed: Changed,
  amounts: Amounts,
): boolean {
  return listLines(jobHistory)
    .filter((line) => changed.has(line.guid) && isChanged(line) && !isSame(line.after, 0))
    .some((line) => isSame(amounts.get(line.guid) ?? 0, amountAfter(line, 2)));
}

function listLines(jobHistory: JobHistoryEntity): Line[] {
  return [...listHours(jobHistory), ...listItems(jobHistory)];
}
