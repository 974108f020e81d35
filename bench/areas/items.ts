/*
 * Times the search for used items within a job beside a bare query in the engine. `openItemSearch`
 * has to come first: it begins a job, since the search lies on a path below one, and leaves the
 * screen open for `searchItems`.
 */
import type { Devices } from '../page/devices';
import type { Report } from '../page/figures';
import { SEARCHED } from '../page/searched';
import { JobListService } from '@/job/Job/services/job-list.service';
import { JobService } from '@/job/Job/services/job.service';
import { NavigationService } from '@/tools/navigation.service';
import { select } from '../page/engine';
import { search, shown } from '../page/frames';
import { Measurements } from '../page/measurements';

export class ItemMeasurements extends Measurements {
  static async measure(report: Report, { large }: Devices) {
    await large.call('items.openItemSearch');
    await report.compare({
      what: 'Searching 20,000 items and where they lie',
      against: 'the search in the engine',
      allowed: 8,
      ours: (round) => large.seconds('items.searchItems', SEARCHED[round]),
      floor: (round) => large.seconds('jobs.searchBare', 'item', SEARCHED[round]),
    });
  }

  /** Begins a job, and opens the search for the items that were used on it. */
  async openItemSearch() {
    // Any job without a history will do; if there is none, the destructuring throws.
    const [[guid]] = select('SELECT guid FROM job WHERE jobHistoryGuid IS NULL');
    const jobs = this.get(JobService);
    await jobs.activate((await jobs.getByGuid(String(guid)))!);
    // The path has a place for a list before the job, and this guid fills it.
    const { nearbyJobsVirtualListGuid: noList } = this.get(JobListService);
    const path = `JobList/${noList}/Job/${guid}/JobHistoryItemUsage/searchItems`;
    await this.get(NavigationService).NavigateMain(path);
    // Waits for the search itself, so that its opening does not fall into the first timing.
    await shown(() => !!document.querySelector('jobhistory-itemsearch oxa-search-info'));
  }

  /** Ends when hits are on screen, each of which can show where it lies. */
  searchItems(text: string) {
    return search('jobhistory-itemsearch', 'item-search-row', text);
  }
}
