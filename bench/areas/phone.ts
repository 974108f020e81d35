import type { Devices } from '../page/devices';
import type { Report } from '../page/figures';
import { Measurements } from '../page/measurements';

/** A phone's bridge carries each message as one text, several times over. */
const LONGEST_MESSAGE = 5_000_000;

/** What a first run and the next one send across the bridge of a phone, whose database is the system's. */
export class PhoneMeasurements extends Measurements {
  static async measure(report: Report, { phone }: Devices) {
    for (const [what, allowed] of [
      ['First run on a phone', 1000],
      ['Next run on a phone', 300],
    ] as const) {
      const { seconds } = await phone.measure('runs.run');
      const { messages, longest } = await phone.readTraffic();
      report.count(`${what}, seconds`, seconds);
      report.count('  messages across the bridge', messages, allowed);
      report.count('  characters in the longest', longest, LONGEST_MESSAGE);
    }
  }
}
