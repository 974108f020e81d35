import type { DataSource } from 'typeorm';
import type { ColumnMetadata } from 'typeorm/metadata/ColumnMetadata.js';
import { parseUTCDateFromJSON } from '@/tools/date-helpers';

const FULL_DATE = /^.{10}T.{12}Z$/;
const LOOSE_DATE = /^(\d{4}-\d\d-\d\d)[T ](\d\d:\d\d)(:\d\d)?(\.\d+)?Z?$/;

/**
 * Dates are stored and read as the ISO texts by which the tables sort, and a boolean column
 * that holds the text 'false' reads as false. The layer's own rules know neither.
 */
export function keepColumnValues({ driver }: DataSource): void {
  const persist = driver.preparePersistentValue.bind(driver);
  const hydrate = driver.prepareHydratedValue.bind(driver);
  driver.preparePersistentValue = (value, column) =>
    column.type === 'datetime' ? toDateText(value) : persist(value, column);
  driver.prepareHydratedValue = (value, column: ColumnMetadata) => {
    if (column.type === 'datetime') return toDateText(value);
    if (column.type === 'boolean' && value === 'false') return false;
    return hydrate(value, column);
  };
}

export function toDateText(value: unknown): unknown {
  if (value instanceof Date) return value.toISOString();
  if (typeof value !== 'string' || FULL_DATE.test(value)) return value;
  if (value.startsWith('/Date')) {
    const date = parseUTCDateFromJSON(value);
    return Number.isNaN(date.getTime()) ? null : date.toISOString();
  }
  // Servers leave out milliseconds, and rows of older app versions hold "2020-01-31 10:00:00.000".
  const [, day, minute, second = ':00', fraction = '.'] = LOOSE_DATE.exec(value) ?? [];
  return day ? `${day}T${minute}${second}${fraction.slice(0, 4).padEnd(4, '0')}Z` : value;
}
