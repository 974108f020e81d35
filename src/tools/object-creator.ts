import { parseUTCDateFromJSON } from './date-helpers';

type RecordType<T> = new () => T;

/** Copies everything the source holds, also what the record type does not declare. */
export function castObject<T extends object>(type: RecordType<T>, source: object): T;
export function castObject<T extends object>(
  type: RecordType<T>,
  source: object | null | undefined,
): T | undefined;
export function castObject<T extends object>(
  type: RecordType<T>,
  source: object | null | undefined,
): T | undefined {
  return source ? Object.assign(new type(), source) : undefined;
}

export function castArray<T extends object>(type: RecordType<T>, sources: readonly object[]): T[];
export function castArray<T extends object>(
  type: RecordType<T>,
  sources: readonly object[] | null | undefined,
): T[] | undefined;
export function castArray<T extends object>(
  type: RecordType<T>,
  sources: readonly object[] | null | undefined,
): T[] | undefined {
  return sources?.map((source) => castObject(type, source));
}

/** Like `castObject`, with the source's own dates, but not those of nested objects, as ISO texts. */
export function castAll<T extends object>(type: RecordType<T>, source: object): T {
  const properties = Object.entries(source).map(([name, value]) => [name, dateToIso(value)]);
  return Object.assign(new type(), Object.fromEntries(properties));
}

function dateToIso(value: unknown): unknown {
  if (value instanceof Date) return value.toISOString();
  if (typeof value !== 'string' || !value.startsWith('/Date(')) return value;
  const date = parseUTCDateFromJSON(value);
  return Number.isNaN(date.getTime()) ? value : date.toISOString();
}
