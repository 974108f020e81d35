import { bookCounterReading, bookMeasurementReading } from '../readings.ts';
import { type Route, unitOf } from '../router.ts';

/** What devices tell of counters and measurements. Nobody reads the answers. */
export const readingRoutes: Route[] = [
  {
    method: 'POST',
    path: 'Counters/appSubmit',
    since: '5.15.12',
    right: ['Counter_Update', 'AllowEnterCounterValue'],
    handle: (call) => {
      bookCounterReading(call.installation, unitOf(call).guid, call.body);
    },
  },
  {
    method: 'POST',
    path: 'Measurements/appSubmit',
    since: '5.15.11',
    right: ['Measure_Update'],
    // Comes with the token of a log-in without unit: the measurement must belong to one of the user's.
    handle: ({ installation, session, body }) => {
      const units = installation.units.all(({ unitNo }) =>
        session.account.unitNos.includes(unitNo),
      );
      bookMeasurementReading(
        installation,
        units.map(({ guid }) => guid),
        body,
      );
    },
  },
];
