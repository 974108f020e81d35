/*
 * Measures counters in three ways: receiving them, scrolling their list and searching them. The
 * table names, the controller names and `getSteps` supply what the receiving part needs from this
 * area. `open` has to come before the scrolling and the search, which both work on the `counters`
 * screen.
 */
import type { Devices } from '../page/devices';
import type { Report } from '../page/figures';
import { SEARCHED } from '../page/searched';
import { CounterSynchronizationService } from '@/shared/services/synchronization/counter-synchronization.service';
import type { SynchronizationStep } from '@/shared/services/synchronization/synchronization-base';
import { NavigationService } from '@/tools/navigation.service';
import { search, shown } from '../page/frames';
import { compareReceiving, ReceivingMeasurements } from '../page/receiving-measurements';

export class CounterMeasurements extends ReceivingMeasurements {
  static async measure(report: Report, { large }: Devices) {
    await compareReceiving(report, large, 'counters', 'Receiving 5,000 counters');
    await large.call('counters.open');
    const { frames, withEmptyRow } = await large.scroll('counters');
    // The last argument is the limit: not one empty row is allowed. The number of frames is only
    // told in the label.
    report.count(`Scrolling 5,000 counters: ${frames} frames, with gaps`, withEmptyRow, 0);
    await report.compare({
      what: 'Searching 5,000 counters',
      against: 'the search in the engine',
      ours: (round) => large.seconds('counters.search', SEARCHED[round]),
      floor: (round) => large.seconds('jobs.searchBare', 'counter', SEARCHED[round]),
    });
  }

  protected readonly tables = ['counterType', 'counter'];
  protected readonly controllers = ['CounterTypes', 'Counters'];

  async open() {
    await this.get(NavigationService).NavigateSideMenu('Counters');
    await shown(() => !!document.querySelector('counters .record-row'));
  }

  search(text: string) {
    return search('counters', '.record-row', text);
  }

  protected async getSteps() {
    const steps: SynchronizationStep[] = [];
    // `addTasks` fills the list it is handed, so the list may only be returned once that has
    // ended.
    await this.get(CounterSynchronizationService).addTasks(steps);
    return steps;
  }
}
