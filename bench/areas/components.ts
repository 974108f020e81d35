/*
 * Times the component search in the app beside a bare query in the engine. `measure` reaches the
 * instance methods by name through the device, and `openSearch` has to run first, because `search`
 * types into the screen that it leaves open.
 */
import type { Devices } from '../page/devices';
import type { Report } from '../page/figures';
import { SEARCHED } from '../page/searched';
import { NavigationService } from '@/tools/navigation.service';
import { search, shown } from '../page/frames';
import { Measurements } from '../page/measurements';

export class ComponentMeasurements extends Measurements {
  static async measure(report: Report, { large }: Devices) {
    await large.call('components.openSearch');
    await report.compare({
      what: 'Searching 50,000 components while typing',
      against: 'the search in the engine',
      allowed: 3,
      // Both sides take the text of the same round, so a text with many hits weighs on both.
      ours: (round) => large.seconds('components.search', SEARCHED[round]),
      floor: (round) => large.seconds('jobs.searchBare', 'component', SEARCHED[round]),
    });
  }

  async openSearch() {
    await this.get(NavigationService).NavigateSideMenu('MoveComponentSearch');
    await shown(() => !!document.querySelector('component-search oxa-search-info'));
  }

  /** Ends when hits are on screen. */
  search(text: string) {
    return search('component-search', '.record-row', text);
  }
}
