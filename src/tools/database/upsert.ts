import type { EntityMetadata } from 'typeorm';
import type { ColumnMetadata } from 'typeorm/metadata/ColumnMetadata.js';
import { toDateText } from '../date-helpers';
import type { SqlStatement, SqlValue } from './sql';

/**
 * One prepared insert for all records of a table. A stored row with the same key takes every value,
 * also NULL for what the record lacks, unless the column is `optional`, or the condition holds under which it `stays`.
 * It keeps its child rows, which replacing it would cascade to. A row that already holds these values is not written.
 */
export function toUpsert(
  { tableName, columns, primaryColumns }: EntityMetadata,
  records: readonly object[],
  optional: readonly string[] = [],
  stays: Readonly<Record<string, string>> = {},
): SqlStatement {
  const names = columns.map((column) => column.databaseName);
  const keys = primaryColumns.map((column) => column.databaseName);
  const updated = names.filter((name) => !keys.includes(name));
  const received = (name: string) => {
    if (optional.includes(name)) return `ifnull(excluded."${name}", "${name}")`;
    const value = `excluded."${name}"`;
    return stays[name] ? `CASE WHEN ${stays[name]} THEN "${name}" ELSE ${value} END` : value;
  };
  const quoted = (list: string[]) => list.map((name) => `"${name}"`).join(', ');
  const changes = `(${quoted(updated)}) IS NOT (${updated.map(received).join(', ')})`;
  return {
    sql:
      `INSERT INTO "${tableName}" (${quoted(names)}) VALUES (${names.map(() => '?').join(', ')}) ` +
      `ON CONFLICT (${quoted(keys)}) DO ` +
      (updated.length > 0
        ? `UPDATE SET ${updated.map((name) => `"${name}" = ${received(name)}`).join(', ')} WHERE ${changes}`
        : 'NOTHING'),
    rows: toRows(records, columns),
  };
}

/** A synchronization binds millions of values here, hence the plain loop. */
function toRows(records: readonly object[], columns: readonly ColumnMetadata[]): SqlValue[][] {
  const names = columns.map((column) => column.databaseName);
  const holdsDate = columns.map((column) => column.type === 'datetime');
  // An upsert, unlike a replace, does not turn a missing value into the column's default by itself.
  const missing = columns.map(({ isNullable, default: preset }) =>
    isNullable ? null : (formatDatabasePropery(preset) ?? ''),
  );
  const isNamedByGuid = names.includes('guid');
  return records.map((record) => {
    if (isNamedByGuid && !(record as { guid?: string }).guid) {
      throw new Error('A record without a guid cannot be stored.');
    }
    const row = new Array<SqlValue>(names.length);
    for (let index = 0; index < names.length; index++) {
      const value = (record as Record<string, unknown>)[names[index]];
      row[index] =
        formatDatabasePropery(holdsDate[index] ? toDateText(value) : value) ?? missing[index];
    }
    return row;
  });
}

/** Texts and numbers go as text: the column's declared type turns them into what it stores. */
function formatDatabasePropery(value: unknown): SqlValue {
  if (value === undefined || value === null || value === '') return null;
  if (value === true) return 1;
  if (value === false) return 0;
  if (value instanceof Date) return value.toISOString();
  return String(value);
}
