import { JobListService } from '@/job/Job/services/job-list.service';
import { JobService } from '@/job/Job/services/job.service';
import { NavigationService } from '@/tools/navigation.service';
import { select } from '../engine';
import { search, shown } from '../frames';
import { Measurements } from '../measurements';

export class ItemMeasurements extends Measurements {
  /** Begins a job, and opens the search for the items that were used on it. */
  async openItemSearch() {
    const [[guid]] = select('SELECT guid FROM job WHERE jobHistoryGuid IS NULL');
    const jobs = this.get(JobService);
    await jobs.activate((await jobs.getByGuid(String(guid)))!);
    const { nearbyJobsVirtualListGuid: noList } = this.get(JobListService);
    const path = `JobList/${noList}/Job/${guid}/JobHistoryItemUsage/searchItems`;
    await this.get(NavigationService).NavigateMain(path);
    await shown(() => !!document.querySelector('jobhistory-itemsearch oxa-search-info'));
  }

  /** Ends when hits are on screen, each of which can show where it lies. */
  searchItems(text: string) {
    return search('jobhistory-itemsearch', 'item-search-row', text);
  }
}
