import type { TranslateService } from '@ngx-translate/core';
import type { Dayjs } from 'dayjs';
import { getDate, getNewDateToday } from '@/tools/date-helpers';
import { getDecimalSeparator, NumberHelper, parseNumber, writeNumber } from '@/tools/number-helper';
import { format } from '@/tools/texts';
import { isNullOrUndefined } from '@/tools/values';
import type { KolvaneFormField } from './kolvane-form-field';

/** A bound that is absent or 0 is none. */
interface Bounds<Value> {
  min?: Value | null;
  max?: Value | null;
}

type Messages = Pick<TranslateService, 'instant'>;

/**
 * The star asks for a value as long as there is none to see. Yet an emptied text and an unticked box are answers,
 * with which a form may be submitted: it waits only for what `isUnanswered`, and for pictures and the cells of
 * tables, where nothing is no answer.
 */
export function lacksValue({ Mandatory }: { Mandatory?: boolean | null }, value: unknown): boolean {
  return !!Mandatory && !value;
}

export function isUnanswered({ Mandatory, Value }: KolvaneFormField): boolean {
  return !!Mandatory && isNullOrUndefined(Value);
}

/** What is wrong with a field's value, one message each. An empty value has no faults. */
export function judgeField(field: KolvaneFormField, translate: Messages): string[] {
  const { FieldType, Value } = field;
  if (!Value && !(FieldType === 'Number' && Value === 0)) return [];
  switch (FieldType) {
    case 'Number': {
      const { MinNumberValue: min, MaxNumberValue: max, NumberFormat } = field;
      return judgeNumber(Value, { min, max }, NumberFormat, translate);
    }
    case 'InputText':
    case 'InputTextM':
      return judgeLength(Value, field, translate);
    case 'DateTimePicker': {
      const date = getDate(Value as string);
      if (field.DynamicDateType) return judgeByToday(date, field, translate);
      return judgeDate(date, { min: field.MinDateTime, max: field.MaxDateTime }, translate);
    }
    default:
      return [];
  }
}

/** Of a field or of a cell of a table. */
export function judgeNumber(
  value: unknown,
  { min, max }: Bounds<number>,
  digits: string | null | undefined,
  translate: Messages,
): string[] {
  const say = (key: string) => translate.instant(`ErrorMessage.${key}`);
  if (NumberHelper.isInvalidNumber(value)) return [say('InvalidNumberErrorMessage')];
  const number = parseNumber(value as string | number);
  if (number === undefined) {
    return [format(translate.instant('General.DecimalFormat'), [getDecimalSeparator()])];
  }
  const outside = (!!min && number < min) || (!!max && number > max);
  const [lowest, highest] = [min, max].map((bound) => bound && writeNumber(bound));
  const pattern = findBrokenPattern(String(value), digits);
  return [
    ...(outside ? [describeBounds('Number', lowest, highest, say)] : []),
    ...(pattern ? [say('NumberFormatErrorMessage') + pattern] : []),
  ];
}

/** Of a field or of a cell of a table. The whole day of the latest date is allowed. */
export function judgeDate(
  date: Dayjs,
  { min, max }: Bounds<string>,
  translate: Messages,
): string[] {
  const earliest = min ? getDate(min) : undefined;
  const latest = max ? getDate(max) : undefined;
  const isTooEarly = earliest && date.isBefore(earliest);
  const isTooLate = latest && date.isAfter(latest.add(1, 'day'));
  if (!isTooEarly && !isTooLate) return [];
  const say = (key: string) => translate.instant(`ErrorMessage.${key}`);
  return [describeBounds('Date', earliest && showDay(earliest), latest && showDay(latest), say)];
}

function judgeLength(value: unknown, field: KolvaneFormField, translate: Messages): string[] {
  const { MinTextLength: min, MaxTextLength: max } = field;
  const { length } = value as string;
  const outside = (!!min && length < min) || (!!max && length > max);
  const say = (key: string) => translate.instant(`ErrorMessage.${key}`);
  return outside ? [describeBounds('Text', min, max, say)] : [];
}

/** "Today" is this very moment. A value that is no date breaks every one of these rules. */
function judgeByToday(date: Dayjs, field: KolvaneFormField, translate: Messages): string[] {
  const today = getNewDateToday();
  const say = (key: string) => translate.instant(`ErrorMessage.${key}`);
  const between = (from: Dayjs, to: Dayjs) =>
    say('DynamicDateRuleDateBetween') + showDay(from) + say('And') + showDay(to);
  const { DynamicDateType: type, DynamicDateOffset: offset } = field;
  const isWithin = (from: Dayjs, to: Dayjs) => date.isAfter(from) && date.isBefore(to);
  const hasOffset = !isNullOrUndefined(offset);
  const days = offset ?? 0;
  if (type === 'BeforeToday') {
    const first = today.subtract(days, 'day');
    if (!hasOffset) return date <= today ? [] : [say('DynamicDateBeforeToday')];
    return isWithin(first.subtract(1, 'day'), today) ? [] : [between(first, today)];
  }
  if (type === 'AfterToday') {
    const yesterday = today.subtract(1, 'day');
    const last = today.add(days, 'day');
    if (!hasOffset) return date >= yesterday ? [] : [say('DynamicDateAfterToday')];
    return isWithin(yesterday, last) ? [] : [between(today, last)];
  }
  return [];
}

/** "Value must be between 1 and 10" */
function describeBounds(
  kind: 'Number' | 'Text' | 'Date',
  min: string | number | null | undefined,
  max: string | number | null | undefined,
  say: (key: string) => string,
): string {
  if (min && max) return `${say(`MinMax${kind}ErrorMessage`)}${min}${say('And')}${max}`;
  return min ? `${say(`Min${kind}ErrorMessage`)}${min}` : `${say(`Max${kind}ErrorMessage`)}${max}`;
}

/** The pattern that a number has too many digits for, with the comma that the user typed, or else his phone's separator. */
function findBrokenPattern(text: string, format: string | null | undefined): string | undefined {
  const { DefaultNumberLength, DefaultDecimalLength, NumberFormatSeperator } = NumberHelper;
  const separator = NumberHelper.getDecimalSeperator(text);
  const [digits, decimals] = NumberHelper.getNumberAndDecimalLength(text, separator);
  const [mostDigits, mostDecimals] = NumberHelper.getNumberAndDecimalLength(
    format,
    NumberFormatSeperator,
    DefaultNumberLength,
    DefaultDecimalLength,
  );
  if (digits <= mostDigits && decimals <= mostDecimals) return undefined;
  const shown = separator === ',' ? separator : getDecimalSeparator();
  const fraction = mostDecimals > 0 ? shown + '#'.repeat(mostDecimals) : '';
  return '#'.repeat(mostDigits) + fraction;
}

function showDay(date: Dayjs): string {
  return date.format('DD-MM-YYYY');
}
