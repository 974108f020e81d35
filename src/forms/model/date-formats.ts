import type { DateFormatTypes } from '@/shared/model/types';
import { getDate } from '@/tools/date-helpers';

const DAY = 'DD-MM-YYYY';

const PATTERNS: Partial<Record<DateFormatTypes, string>> = {
  YYYYMMDDHHMM: 'YYYY-MM-DD, HH:mm',
  YYYYMMDDHHMMSS: 'YYYY-MM-DD, HH:mm:ss',
  YYYYMMDD: 'YYYY-MM-DD',
  DDMMYYYHHMM: `${DAY}, HH:mm`,
  LocalizationDateTime: `${DAY}, HH:mm`,
  DDMMYYYHHMMSS: `${DAY}, HH:mm:ss`,
  LocalizationDateLongTime: `${DAY}, HH:mm:ss`,
};

type Format = `${DateFormatTypes}` | null | undefined;

/** How a date field, or a date column, shows its dates. */
export function getDateFormat(format: Format): string {
  return (format && PATTERNS[format]) || DAY;
}

export function hasTime(format: Format): boolean {
  return getDateFormat(format).includes('HH');
}

export function formatDate(value: unknown, pattern: string): string {
  if (!value) return '';
  const date = getDate(value as string);
  return date.isValid() ? date.format(pattern) : String(value);
}

/** A date that the server or the form itself has filled in. The latest readings have no time. */
export function formatTaggedDate(value: unknown, tag: string | null | undefined): string {
  return formatDate(value, tag?.endsWith('LatestReadingDate') ? DAY : `${DAY}, HH:mm:ss`);
}
