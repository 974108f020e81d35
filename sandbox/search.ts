/*
 * Searches any collection by criteria, sorting and columns taken from the request body. The
 * columns are checked first, then records are selected and sorted, and only at the end cut down to
 * what was asked for. A plain request reads the collection directly; one with a device envelope
 * goes through the deliveries, which know what the device has already received. Counting routes
 * use the middle step alone.
 */
import type { Collection } from './collection.ts';
import type { DeviceRequest } from './deliveries.ts';
import type { ServerRecord } from './records.ts';
import { type Call, Refusal } from './router.ts';
import { field, list, reaches, text } from './values.ts';

export interface SearchOptions {
  /** The unit's records only; as a rule that of the log-in. */
  unitGuid?: string;
  /** Lists inside a record, which a search gets only when it asks for them. */
  subObjects?: string[];
  /** Columns that older versions do not know, with the version that brought them. */
  columnsSince?: Record<string, string>;
}

/** Records may be named by their column in any letter case. */
function read(record: ServerRecord, name: string): unknown {
  if (name in record) {
    return record[name];
  }
  const wanted = name.toLowerCase();
  const key = Object.keys(record).find((each) => each.toLowerCase() === wanted);
  return key === undefined ? undefined : record[key];
}

/**
 * Text is compared without regard to letter case. Other values keep their type, so the number 1
 * does not match the text "1".
 */
const comparable = (value: unknown) => (typeof value === 'string' ? value.toLowerCase() : value);

function criteriaOf(body: unknown): (record: ServerRecord) => boolean {
  // The criteria are read once, before any record, so an unknown operator is refused even when the
  // collection is empty.
  const tests = list(body, 'criteria').map((criterion) => {
    const name = text(criterion, 'field');
    const operator = text(criterion, 'operator');
    if (operator !== 'Equals' && operator !== 'In') {
      throw new Refusal(400, `The operator "${operator}" is not known. Use "Equals" or "In".`);
    }
    const values = new Set(list(criterion, 'values').map(comparable));
    // A missing or null value counts as false: a test for [false] also meets records without the
    // field. "Equals" and "In" work alike, and an empty list of values meets nothing.
    return (record: ServerRecord) => values.has(comparable(read(record, name) ?? false));
  });
  return (record) => tests.every((test) => test(record));
}

function sort(records: ServerRecord[], body: unknown) {
  // Only the first sort key counts. Values are compared as text, so "10" comes before "9".
  const [key] = list(body, 'sorting');
  if (key === undefined) {
    return;
  }
  const name = text(key, 'field');
  const factor = text(key, 'direction').toLowerCase() === 'desc' ? -1 : 1;
  const value = (record: ServerRecord) => String(read(record, name) ?? '');
  records.sort((one, other) => factor * (value(one) < value(other) ? -1 : 1));
}

/** The asked-for columns under the installation's own names; without any, the whole record. */
function projection(body: unknown, subObjects: string[]) {
  const asked = list(body, 'columns').map((column) => String(column).toLowerCase());
  const withSubObjects = field(body, 'includeSubObjects') === true;
  const lists = new Set(subObjects);
  return (record: ServerRecord) => {
    const answer: Record<string, unknown> = {};
    for (const key of Object.keys(record)) {
      // Lists inside a record depend on includeSubObjects alone; naming one among the columns does
      // not bring it.
      const wanted = lists.has(key)
        ? withSubObjects
        : asked.length === 0 || asked.includes(key.toLowerCase());
      if (wanted) {
        answer[key] = record[key];
      }
    }
    return answer;
  };
}

/** A client that asks for a column that this version lacks has mistaken the column or the version. */
function refuseUnknownColumns(
  { installation, body }: Call,
  collection: Collection,
  since: Record<string, string> = {},
) {
  // The first record stands for the columns of the whole collection. With no record there is
  // nothing to compare with, and any column passes.
  const record = collection.find(() => true);
  const known = Object.keys(record ?? {})
    .filter((column) => reaches(installation.settings.version, since[column] ?? ''))
    .map((column) => column.toLowerCase());
  for (const column of list(body, 'columns').map(String)) {
    if (record && !known.includes(column.toLowerCase())) {
      throw new Refusal(400, `Column ${column} is not known.`);
    }
  }
}

function deviceRequest(body: unknown): DeviceRequest | undefined {
  const envelope = field(body, 'forDeviceRequest');
  // Without an envelope this is a plain search. An envelope that is there must be complete, and
  // appType must be the number 128, not text.
  if (envelope === undefined || envelope === null) {
    return undefined;
  }
  const requestIdGuid = text(envelope, 'requestIdGuid');
  const deviceGuid = text(envelope, 'deviceGuid');
  if (field(envelope, 'appType') !== 128 || !requestIdGuid || !deviceGuid) {
    throw new Refusal(400, 'The device request lacks appType 128, requestIdGuid or deviceGuid.');
  }
  return {
    requestIdGuid,
    deviceGuid,
    fullSynchronization: field(envelope, 'fullSynchronization') === true,
  };
}

export function searchRecords(
  { installation, body }: Call,
  collection: Collection,
  { unitGuid }: SearchOptions = {},
): ServerRecord[] {
  const meets = criteriaOf(body);
  const belongs = (record: ServerRecord) => unitGuid === undefined || record.unitGuid === unitGuid;
  const request = deviceRequest(body);
  // Both tests go to the deliveries separately, because a record that still belongs to the unit
  // but no longer meets the criteria must reach the device as deleted.
  const found = request
    ? installation.deliveries.next(collection, unitGuid ?? 'all', belongs, meets, request)
    : collection.all((record) => belongs(record) && meets(record));
  sort(found, body);
  return found;
}

export function search(call: Call, collection: Collection, options: SearchOptions = {}) {
  // Comes before the search, so that a request refused for its columns does not touch the
  // deliveries.
  refuseUnknownColumns(call, collection, options.columnsSince);
  const found = searchRecords(call, collection, options);
  // Cutting comes last, so criteria and sorting may use columns that the answer leaves out.
  return found.map(projection(call.body, options.subObjects ?? []));
}
