/*
 * Compares a fresh start of the app with much and with little data, after letting the large device
 * come to rest.
 */
import type { Devices } from '../page/devices';
import type { Report } from '../page/figures';
import { Measurements } from '../page/measurements';

export class StartUpMeasurements extends Measurements {
  static async measure(report: Report, { large, small }: Devices) {
    await large.rest();
    await report.compare({
      what: 'Start-up with all the data',
      against: 'with a hundredth of it',
      ours: () => large.restart(),
      floor: () => small.restart(),
    });
  }
}
