import type { Screen } from './pane-routes';

/** Counters and measurements, and where a new reading of one is entered. */
export const readingScreens: readonly Screen[] = [
  {
    path: 'Counters',
    load: () =>
      import('@/counters/components/counters/counters.component').then((m) => m.CountersComponent),
  },
  {
    path: 'Counters/:counterGuid',
    load: () =>
      import('@/counters/components/counter/counter.component').then((m) => m.CounterComponent),
  },
  {
    path: 'Measurements',
    load: () =>
      import('@/measurements/components/measurements/measurements.component').then(
        (m) => m.MeasurementsComponent,
      ),
  },
  {
    path: 'Measurements/:measurementGuid',
    load: () =>
      import('@/measurements/components/measurement/measurement.component').then(
        (m) => m.MeasurementComponent,
      ),
  },
];
