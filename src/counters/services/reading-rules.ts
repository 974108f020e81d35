import { daysBetween, toLocalDay } from '@/tools/date-helpers';
import { parseNumber } from '@/tools/number-helper';
import { isNullOrEmpty, isNullOrUndefined } from '@/tools/values';
import type { ReadingErrorReason, ReadingWarningReason } from '../model/counter-reading-result';
import type { CounterEntity } from '../model/counter.entity';

type RecordDate = Date | string | null | undefined;

/** A value may be the text that the user typed. */
export interface Reading {
  value?: number | string | null;
  valueDate?: RecordDate;
}

export interface Finding<Reason> {
  reason: Reason;
  /** Follows the reason's text. */
  detail?: string | number;
}

/** What forbids a reading. Of several reasons the last one counts, except that the maximum ends the search. */
export function findError(
  { value, valueDate }: Reading,
  last: Reading | undefined,
  maximum: number | null | undefined,
  now: Date,
): Finding<ReadingErrorReason> {
  const day = toLocalDay(valueDate);
  if (isNullOrEmpty(value)) return { reason: day ? 'MissingReadingValue' : 'AllOk' };
  const entered = toNumber(value);
  if (maximum && entered > maximum) {
    return { reason: 'ValueAboveMaxCounterValue', detail: maximum };
  }
  if (day && day > toLocalDay(now)!) return { reason: 'ReadingLaterThanToday' };
  if (!last || isNullOrEmpty(last.value) || !last.valueDate) return { reason: 'AllOk' };
  const lastDay = toLocalDay(last.valueDate);
  if (day && lastDay && day <= lastDay) {
    return { reason: 'ReadingBeforeLastReading', detail: lastDay.toDateString() };
  }
  const lastValue = toNumber(last.value);
  return entered < lastValue
    ? { reason: 'ReadingLowerThanLastReading', detail: lastValue }
    : { reason: 'AllOk' };
}

/** Unusual use since the last reading; the reading has a date. */
export function findWarning(
  { averageChangePerDay, counterType }: CounterEntity,
  reading: Reading,
  last: Reading | undefined,
): ReadingWarningReason {
  const lastDay = toLocalDay(last?.valueDate);
  if (!last || !lastDay) return 'AllOk';
  const days = daysBetween(lastDay, toLocalDay(reading.valueDate)!);
  const trend = (toNumber(reading.value) - toNumber(last.value ?? 0)) / days;
  const acceptable = counterType?.percentageAcceptableDeviation;
  if (!isNullOrUndefined(averageChangePerDay) && !isNullOrUndefined(acceptable)) {
    const deviation = (trend / averageChangePerDay) * 100 - 100;
    if (deviation > acceptable) return 'MaxPercentDeviationExceeded';
  }
  const highest = counterType?.maxEventsPerDay;
  return !isNullOrUndefined(highest) && trend > highest ? 'EventsPerDayExceeded' : 'AllOk';
}

/** The newest by the date to which it applies; of the same date, the first in the list. */
export function findLatest<T extends Reading>(readings: readonly T[]): T | undefined {
  const time = ({ valueDate }: T) => (valueDate ? new Date(valueDate).getTime() : -Infinity);
  return readings.toSorted((one, other) => time(other) - time(one))[0];
}

/** What the counter shows on a day when it goes on as usual. */
export function calculateExpectedValue(
  counter: CounterEntity | null | undefined,
  date: Date,
): number | undefined {
  const lastDay = toLocalDay(counter?.latestReadingDate);
  if (!counter || isNullOrUndefined(counter.averageChangePerDay) || !lastDay) return undefined;
  const days = daysBetween(lastDay, toLocalDay(date)!);
  return (counter.latestReading ?? 0) + days * counter.averageChangePerDay;
}

/** What is no number is neither above nor below any other. */
function toNumber(value: Reading['value']): number {
  return parseNumber(value) ?? NaN;
}
