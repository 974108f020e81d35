/*
 * Makes the records of counter types, counters and measurements from a unit's seed. Counters and
 * measurements share one helper for their latest reading, and optional values that are left out
 * mostly become null.
 */
import { day } from '../dates.ts';
import type { CounterRecord, CounterTypeRecord, MeasurementRecord } from '../records.ts';
import { makerFor } from './master-records.ts';
import type { UnitSeed } from './seed.ts';

export function counterTypeRecords({ unitNo, counterTypes }: UnitSeed): CounterTypeRecord[] {
  const { id, base } = makerFor(unitNo);
  return counterTypes.map(({ no, name, unit, maxPerDay, deviation, trendDays }) => ({
    ...base(id('counterType', no)),
    counterTypeNo: no,
    name,
    measuringUnit: unit ?? null,
    maxEventsPerDay: maxPerDay ?? null,
    percentageAcceptableDeviation: deviation ?? null,
    trendDays: trendDays ?? null,
  }));
}

export function counterRecords({ unitNo, counters }: UnitSeed): CounterRecord[] {
  const { id, base } = makerFor(unitNo);
  // The order shown is the position in the seed, starting at 1, so moving an entry renumbers those
  // around it. The type is passed on by its number, without a check that it exists.
  return counters.map((counter, index) => ({
    ...base(id('counter', counter.no)),
    counterNo: counter.no,
    name: counter.name,
    order: index + 1,
    maxValue: counter.max ?? null,
    restarts: counter.restarts ?? false,
    averageChangePerDay: counter.perDay ?? null,
    counterTypeNo: counter.type,
    ...latestReading(counter),
  }));
}

export function measurementRecords({ unitNo, measurements }: UnitSeed): MeasurementRecord[] {
  const { id, base } = makerFor(unitNo);
  return measurements.map((measurement) => ({
    ...base(id('measurement', measurement.no)),
    measurementNo: measurement.no,
    name: measurement.name,
    description: null,
    remarks: null,
    unitOfMeasurement: measurement.unit,
    measurementTypeFormat: measurement.format ?? null,
    measurementTypeReadingPeriodMandatory: measurement.periodMandatory ?? false,
    latestReadingPeriod: measurement.period ?? null,
    ...latestReading(measurement),
  }));
}

/**
 * The fields that counters and measurements have in common, so either seed can be handed over
 * whole.
 */
interface SeedReading {
  reading?: number;
  daysAgo?: number;
  remark?: string;
}

/**
 * Only a missing reading clears the date; a reading of 0 is a real one and keeps it. Without
 * `daysAgo` the date is yesterday's.
 */
function latestReading({ reading, daysAgo = 1, remark }: SeedReading) {
  return {
    latestReading: reading ?? null,
    latestReadingDate: reading === undefined ? null : day(-daysAgo),
    latestReadingRemark: remark ?? null,
  };
}
