import { formatDate } from '@angular/common';
import { inject, LOCALE_ID, Pipe, type PipeTransform } from '@angular/core';
import { getDate, toRecordDate } from '@/tools/date-helpers';

type ShownDate = Date | string | null | undefined;

/**
 * A date as the user reads it; nothing where a text holds none. Records have his local time, written as UTC: read
 * in any other zone, their days would change. Only a `Date` is an instant.
 */
export function writeDate(date: ShownDate, locale: string, format = 'shortDate'): string | null {
  const shown = date ? getDate(date instanceof Date ? toRecordDate(date) : date) : undefined;
  return shown?.isValid() ? formatDate(shown.toDate(), format, locale, 'UTC') : null;
}

/** For every date in a template: `date | dateText`, or `date | dateText: 'short'` with its time. */
@Pipe({ name: 'dateText' })
export class DateTextPipe implements PipeTransform {
  private readonly locale = inject(LOCALE_ID);

  transform(date: ShownDate, format?: string): string | null {
    return writeDate(date, this.locale, format);
  }
}
