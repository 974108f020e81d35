/*
 * Books readings of counters and measurements. Both kinds go through bookOnce, which returns a
 * reading it already holds, refuses an incomplete one, and otherwise hands it to a callback before
 * storing it. The callback checks the reading against its counter or measurement, adds fields to
 * it and updates the latest reading there. It throws before it changes anything, so a refused
 * reading leaves no trace.
 */
import type { Installation } from './installation.ts';
import type { CounterRecord, MeasurementRecord, ServerRecord } from './records.ts';
import { Refusal } from './router.ts';
import { field, text } from './values.ts';

const DAY = 24 * 60 * 60 * 1000;

/** A reading may come any number of times: its guid tells that it is booked already. */
function bookOnce(
  installation: Installation,
  kind: string,
  sent: unknown,
  book: (reading: ServerRecord) => void,
): ServerRecord {
  const readings = installation.collection(kind);
  const known = readings.get(text(sent, 'guid'));
  // This has to come before the checks: a repeated counter reading would otherwise be refused
  // because its own day is already taken.
  if (known) {
    return known;
  }
  const reading = {
    guid: text(sent, 'guid'),
    unitGuid: text(sent, 'unitGuid'),
    value: field(sent, 'value'),
    valueDate: text(sent, 'valueDate'),
    remark: text(sent, 'remark') || null,
  };
  // A value sent as text is refused and not converted; a date that cannot be parsed gives NaN and
  // is refused too.
  if (!reading.guid || !Number.isFinite(reading.value) || !Date.parse(reading.valueDate)) {
    throw new Refusal(400, 'The reading lacks its guid, its value or its date.');
  }
  book(reading);
  return readings.put(reading);
}

const latest = ({ value, valueDate, remark }: ServerRecord) => ({
  latestReading: value as number,
  latestReadingDate: valueDate as string,
  latestReadingRemark: remark as string | null,
});

export function bookCounterReading(installation: Installation, unitGuid: string, sent: unknown) {
  const counters = installation.collection<CounterRecord>('counters');
  return bookOnce(installation, 'counterReadings', sent, (reading) => {
    const counter = counters.get(text(sent, 'counterGuid'));
    if (counter?.unitGuid !== unitGuid) {
      throw new Refusal(400, 'This counter does not exist any more.');
    }
    const { counterNo, maxValue, latestReading, latestReadingDate } = counter;
    const value = reading['value'] as number;
    const date = reading['valueDate'] as string;
    // Without a maximum, or with 0, a counter has no upper limit.
    if (maxValue && value > maxValue) {
      throw new Refusal(400, `Counter ${counterNo} ends at ${maxValue}.`);
    }
    if (latestReading !== null && latestReadingDate !== null) {
      // Only the day part is compared, as text, so readings at 08:00 and 17:00 of one day cannot
      // both be booked.
      if (date.slice(0, 10) <= latestReadingDate.slice(0, 10)) {
        throw new Refusal(400, `Counter ${counterNo} has a reading of this day or a later one.`);
      }
      if (value < latestReading) {
        throw new Refusal(400, `Counter ${counterNo} already stood at ${latestReading}.`);
      }
    }
    Object.assign(reading, { counterGuid: counter.guid });
    // The order of the spreads matters: a restarting counter that reaches its maximum, say 9999,
    // keeps that value in the reading but stands at 0 itself, so that the next, lower value is
    // accepted.
    counters.put({
      ...counter,
      ...latest(reading),
      averageChangePerDay: average(installation, counter, value, date),
      ...(counter.restarts && value === maxValue && { latestReading: 0 }),
    });
  });
}

/** The new reading counts for the share that its days have in the type's trend. */
function average(
  installation: Installation,
  { counterTypeNo, unitGuid, latestReading, latestReadingDate, averageChangePerDay }: CounterRecord,
  value: number,
  date: string,
): number | null {
  // A first reading has no span to measure a change over, so the average stays as it was.
  if (latestReading === null || latestReadingDate === null) {
    return averageChangePerDay;
  }
  const days = (Date.parse(date) - Date.parse(latestReadingDate)) / DAY;
  const perDay = (value - latestReading) / days;
  const type = installation
    .collection('counterTypes')
    .find((each) => each.unitGuid === unitGuid && each['counterTypeNo'] === counterTypeNo);
  // With 100 before and 160 ten days later, the change is 6 per day. For 30 trend days the share
  // is a third, so an average of 3 becomes 4. Without trend days the share is 1 and the new change
  // replaces the average.
  const share = Math.min(1, days / (Number(type?.['trendDays']) || days));
  const before = averageChangePerDay ?? perDay;
  return Number((before + (perDay - before) * share).toFixed(4));
}

const PERIODS: Record<string, RegExp> = {
  HourConsumption: /^\d+-\d+-\d+-\d+$/,
  DailyConsumption: /^\d+-\d+-\d+$/,
  AnnualConsumption: /^\d+$/,
};

export function bookMeasurementReading(
  installation: Installation,
  unitGuids: string[],
  sent: unknown,
) {
  const measurements = installation.collection<MeasurementRecord>('measurements');
  return bookOnce(installation, 'measurementReadings', sent, (reading) => {
    const measurement = measurements.get(text(sent, 'measurementGuid'));
    if (!measurement || !unitGuids.includes(String(measurement.unitGuid))) {
      throw new Refusal(400, 'This measurement does not exist any more.');
    }
    const period = text(sent, 'readingPeriod');
    const format = measurement.measurementTypeFormat;
    if (!period && measurement.measurementTypeReadingPeriodMandatory) {
      throw new Refusal(400, `Measurement ${measurement.measurementNo} needs a period.`);
    }
    // Formats without an entry in the table take two numbers, such as "7-2". Only the count of
    // numbers is checked, not their range.
    if (period && format && !(PERIODS[format] ?? /^\d+-\d+$/).test(period)) {
      throw new Refusal(400, `"${period}" is no period of ${measurement.measurementNo}.`);
    }
    Object.assign(reading, { measurementGuid: measurement.guid, readingPeriod: period || null });
    // Readings may be written down later than others.
    if (String(reading['valueDate']) >= (measurement.latestReadingDate ?? '')) {
      // An equal date gets here too, so of two such readings the one booked last counts. An older
      // one is stored but leaves the measurement unchanged.
      const latestReadingPeriod = period || null;
      measurements.put({ ...measurement, ...latest(reading), latestReadingPeriod });
    }
  });
}
