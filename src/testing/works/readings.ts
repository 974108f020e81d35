import { bookedReadings, measure, readCounter } from '../test-readings';
import type { Work } from '../works';

/** A counter takes one reading a day; a measurement any number. */
export const readings: Work = {
  async doOffline() {
    await readCounter('601-RH', 48230.5);
    await measure('601-LO', 198.5, '01-06-2026');
  },
  async correct() {
    await readCounter('651.01-RH', 21860);
    await measure('705-CL', 40);
  },
  describeOffice: (state) =>
    (['counterReadings', 'measurementReadings'] as const).flatMap((kind) =>
      bookedReadings(state, kind).map((reading) => `${kind} ${reading.join(' on ')}`),
    ),
  tables: {
    counter: 'counterNo, latestReading',
    counterHistory: 'value, valueDate',
    measurement: 'measurementNo, latestReading',
    measurementHistory: 'value, valueDate',
  },
};
