import dayjs, { type Dayjs } from 'dayjs';
import utc from 'dayjs/plugin/utc.js';

dayjs.extend(utc);

const MINUTE = 60_000;
/** An instant, or only a day. */
const FULL_DATE = /^\d{4}-\d\d-\d\d(T\d\d:\d\d:\d\d\.\d{3}Z)?$/;
const LOOSE_DATE = /^(\d{4}-\d\d-\d\d)[T ](\d\d:\d\d)(:\d\d)?(\.\d+)?Z?$/;

/**
 * The local wall-clock time, held as if it were UTC: at 10:00 on a device in UTC+2 it formats as
 * 10:00Z. Records and the server count in this time. For a true instant take `new Date()`.
 */
export function getNewDateToday(): Dayjs {
  const now = new Date();
  return dayjs.utc(now.getTime() - now.getTimezoneOffset() * MINUTE);
}

/** A text without an offset counts as UTC; "/Date(milliseconds)/" is read as well. */
export function getDate(value: Date | number | string): Dayjs {
  const isServerText = typeof value === 'string' && value.startsWith('/Date');
  return dayjs.utc(isServerText ? parseUTCDateFromJSON(value) : value);
}

/** Reads "/Date(milliseconds)/", whose offset, if any, does not change the instant, and ISO 8601. */
export function parseUTCDateFromJSON(text: string): Date {
  const milliseconds = text.startsWith('/Date') && /-?\d+/.exec(text);
  return new Date(milliseconds ? Number(milliseconds[0]) : text);
}

/**
 * The ISO text by which the tables sort and which every screen can show. Of a text that holds no date nothing is
 * left: a screen would end at it.
 */
export function toDateText(value: string | null | undefined): string | null | undefined;
export function toDateText(value: unknown): unknown;
export function toDateText(value: unknown): unknown {
  if (value instanceof Date) return value.toISOString();
  if (typeof value !== 'string' || FULL_DATE.test(value)) return value;
  // Servers leave out milliseconds, and rows of older app versions hold "2020-01-31 10:00:00.000".
  const [, day, minute, second = ':00', fraction = '.'] = LOOSE_DATE.exec(value) ?? [];
  if (day) return `${day}T${minute}${second}${fraction.slice(0, 4).padEnd(4, '0')}Z`;
  // dayjs takes its time: what comes in thousands of rows goes without it.
  return (value.startsWith('/Date') ? parseUTCDateFromJSON(value) : getDate(value)).toJSON();
}

export function parseIS8601DateToJSON(text: string): string {
  return `/Date(${new Date(text).getTime()})/`;
}

export function getDatePickerMinimunDate(pattern = 'YYYY-MM-DD', yearsToSubtract = 50): string {
  return dayjs().subtract(yearsToSubtract, 'year').format(pattern);
}

export function getDatePickerMaximunDate(yearsToAdd = 0, pattern = 'YYYY-MM-DD'): string {
  return dayjs().add(yearsToAdd, 'year').format(pattern);
}

/** The local time of an instant, in the form in which records and the server hold it. */
export function toRecordDate(date: Date): string {
  return dayjs(date).format('YYYY-MM-DDTHH:mm:ss.SSS[Z]');
}

/**
 * Midnight of the day on which a date falls. A text counts as it is written, in the wall-clock time of
 * records; one that holds no date gives nothing.
 */
export function toLocalDay(date: Date | string | null | undefined): Date | undefined {
  if (!date) return undefined;
  const text =
    typeof date === 'string' && date.startsWith('/Date')
      ? parseUTCDateFromJSON(date).toISOString()
      : date;
  const day = dayjs(typeof text === 'string' ? text.slice(0, 10) : text).startOf('day');
  return day.isValid() ? day.toDate() : undefined;
}

/** The day on which the user is now, as records hold a day. */
export function startOfToday(): string {
  return dayjs().format('YYYY-MM-DDT00:00:00.000[Z]');
}

/** The distance between two local midnights: not quite whole when the clocks change between them. */
export function daysBetween(from: Date, to: Date): number {
  return (to.getTime() - from.getTime()) / (24 * 60 * MINUTE);
}

/** JSON as the server reads it: dates as local wall-clock time with a literal Z. */
export function toServerJson(value: unknown): string {
  return JSON.stringify(value, function (this: Record<string, unknown>, key, written) {
    const original = this[key];
    return original instanceof Date && written !== null ? toRecordDate(original) : written;
  });
}

/** Months and days are called as in the texts, also where dates are written as in English. */
export function findCalendarLocale(): string {
  const { lang } = document.documentElement;
  return lang === 'en' ? 'en-GB' : lang;
}
