/*
 * Takes counter and measurement readings on the device and lists what has arrived in the office.
 * Both kinds follow the same path: search by text, let the service prepare a new reading, put the
 * value on it and save.
 */
import { TestBed } from '@angular/core/testing';
import type { Installation } from '../../sandbox/installation.ts';
import { CounterService } from '@/counters/services/counter.service';
import { MeasurementService } from '@/measurements/services/measurement.service';

/**
 * The first hit counts, so the text should be specific enough; without a hit the result is
 * undefined.
 */
export async function findCounter(text: string) {
  return (await TestBed.inject(CounterService).searchLike(text))[0];
}

export async function readCounter(text: string, value: number): Promise<void> {
  const counters = TestBed.inject(CounterService);
  const reading = counters.initializeNewReading(await findCounter(text));
  await counters.saveReading(Object.assign(reading, { value }));
}

export async function measure(text: string, value: number, readingPeriod?: string): Promise<void> {
  const measurements = TestBed.inject(MeasurementService);
  const [measurement] = await measurements.searchLike(text);
  const reading = measurements.initializeNewReading(measurement);
  // A period that is left out is still assigned, as undefined, and replaces whatever the new
  // reading had there.
  await measurements.saveReading(Object.assign(reading, { value, readingPeriod }));
}

/** The readings that the office has from devices. */
export function bookedReadings(
  state: Installation,
  kind: 'counterReadings' | 'measurementReadings',
) {
  // Each reading is reduced to a pair of value and date, in the order of the collection, which
  // leaves guids out of comparisons.
  return state
    .collection(kind)
    .all()
    .map(({ value, valueDate }) => [value, valueDate]);
}
