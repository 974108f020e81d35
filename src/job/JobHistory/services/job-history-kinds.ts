import type { ChangeType } from '@/shared/changeLog/model/change-log.entity';
import type { RecordType } from '@/shared/services/base-database-entity.service';
import { statement, type SqlStatement } from '@/tools/database/sql';
import { JobHistoryItemEntity } from '../model/job-history-item.entity';
import { JobHistoryPictureEntity } from '../model/job-history-picture.entity';
import { JobHistoryResourceEntity } from '../model/job-history-resource.entity';
import { JobHistoryResponseEntity } from '../model/job-history-response.entity';
import { getPendingManhours, getPendingQuantity, toQuantity } from './job-history-totals';

/** Something that was booked on a registration. */
export interface Entry {
  guid: string;
  jobHistoryGuid?: string | null;
  /** The server has not seen it yet. */
  createdOnClient?: boolean;
  deleted?: boolean | null;
}

/** By these signs a line here and one on the server are the same, whatever their guids are. */
export interface Signs {
  /** The resource, the item or the author: whatever changes, these stay. */
  names: (string | null | undefined)[];
  /** The day or the warehouse. */
  place?: string | null;
}

export interface Kind<Booked extends Entry = Entry> {
  type: RecordType<Booked>;
  table: string;
  /** Its list on a registration. */
  list: 'resources' | 'items' | 'responses' | 'jobHistoryPictures';
  changeType: ChangeType;
  /** The columns of the amount now and at the server's last word. */
  amounts?: [now: string, known: string];
  /** What the server must add to what it has. */
  getPending?(entry: Booked): number;
}

/** A line: the server tells what it has of it, and takes it back. */
export interface LineKind<Line extends Entry = Entry> extends Kind<Line> {
  list: Exclude<Kind['list'], 'jobHistoryPictures'>;
  getSigns(line: Partial<Line>): Signs;
}

export const HOURS: LineKind<JobHistoryResourceEntity> = {
  type: JobHistoryResourceEntity,
  table: 'jobHistoryResource',
  list: 'resources',
  changeType: 'ManHour',
  amounts: ['manhour', 'apiManhour'],
  getPending: getPendingManhours,
  getSigns: ({ resourceNo, resourceDoneDate }) => ({
    names: [resourceNo],
    place: resourceDoneDate?.slice(0, 10),
  }),
};

export const USED_ITEMS: LineKind<JobHistoryItemEntity> = {
  type: JobHistoryItemEntity,
  table: 'jobHistoryItem',
  list: 'items',
  changeType: 'SparePart',
  amounts: ['quantity', 'apiQuantity'],
  getPending: getPendingQuantity,
  getSigns: ({ itemGuid, itemNo, warehouseGuid, locationNo }) => ({
    names: [itemGuid, itemNo],
    place: `${warehouseGuid ?? ''} ${locationNo ?? ''}`,
  }),
};

export const REMARKS: LineKind<JobHistoryResponseEntity> = {
  type: JobHistoryResponseEntity,
  table: 'jobHistoryResponse',
  list: 'responses',
  changeType: 'Remarks',
  getSigns: ({ createUserGuid }) => ({ names: [createUserGuid] }),
};

export const PICTURES: Kind<JobHistoryPictureEntity> = {
  type: JobHistoryPictureEntity,
  table: 'jobHistoryPicture',
  list: 'jobHistoryPictures',
  changeType: 'Images',
};

/** Whoever names the lists of a registration one by one names them all. */
export type Lists<Value = unknown> = Record<Kind['list'], Value>;
export type LineLists<Value = unknown> = Record<LineKind['list'], Value>;

export const LINE_KINDS = Object.values({
  resources: HOURS,
  items: USED_ITEMS,
  responses: REMARKS,
} satisfies LineLists) as LineKind[];

/** The lists whose amounts the server adds up: of these it must tell what it has. */
export const AMOUNT_LISTS = LINE_KINDS.filter(({ amounts }) => amounts).map(({ list }) => list);

/** All that can be booked on a registration. */
export const KINDS = [...LINE_KINDS, PICTURES] as Kind[];

/** What the server leaves out, or what has no amount, counts 0. */
export function readAmount(line: object, column = ''): number {
  return toQuantity(line[column as keyof typeof line]);
}

/** Where else the guid of a registration stands: what has changed meanwhile follows it. */
const REFERENCES = [
  ['jobHistoryPicture', 'parentGuid'],
  ['changeLog', 'objectGuid'],
  ['changeLog', 'primaryReferenceGuid'],
];

/** What hangs on one registration goes on with another; of its lines only those that `isMeant`. */
export function moveEntries(from: string, to: string, isMeant = 'TRUE'): SqlStatement[] {
  if (from === to) return [];
  const move = (table: string, column: string, condition = 'TRUE') =>
    statement(`UPDATE ${table} SET ${column} = ? WHERE ${column} = ? AND (${condition})`, to, from);
  return [
    ...LINE_KINDS.map(({ table }) => move(table, 'jobHistoryGuid', isMeant)),
    move(PICTURES.table, 'jobHistoryGuid'),
    ...REFERENCES.map(([table, column]) => move(table, column)),
  ];
}
