import type { Devices } from '../page/devices';
import type { Report } from '../page/figures';
import { SEARCHED } from '../page/searched';
import { JobListService } from '@/job/Job/services/job-list.service';
import { NavigationService } from '@/tools/navigation.service';
import { engine, select } from '../page/engine';
import { search, shown } from '../page/frames';
import { Measurements } from '../page/measurements';

export class JobMeasurements extends Measurements {
  static async measure(report: Report, { large, small }: Devices) {
    // A browser speeds up what it does often: both pages have had the same practice.
    for (const device of [large, small]) {
      for (let round = 0; round < 4; round++) await device.call('jobs.openJobs', round);
    }
    await report.compare({
      what: 'Opening 10 of 5,000 jobs',
      against: '10 of 50 jobs',
      ours: (round) => large.seconds('jobs.openJobs', round),
      floor: (round) => small.seconds('jobs.openJobs', round),
    });
    await report.compare({
      what: 'Searching 5,000 jobs',
      against: 'the search in the engine',
      ours: (round) => large.seconds('jobs.searchJobs', SEARCHED[round]),
      floor: (round) => large.seconds('jobs.searchBare', 'job', SEARCHED[round]),
    });
    await large.call('jobs.openLongList');
    const { frames, withEmptyRow } = await large.scroll('job-list');
    if (frames === 0) throw new Error('The list of jobs did not scroll.');
    report.count(`Scrolling 5,000 jobs: ${frames} frames, with gaps`, withEmptyRow, 0);
  }

  /** Opens ten jobs, each when the one before it has taken its place on screen. */
  async openJobs(round: number) {
    const { nearbyJobsVirtualListGuid: noList } = this.get(JobListService);
    // In no order: finding them must not take longer among many.
    const jobs = select('SELECT guid, jobNo FROM job LIMIT 10 OFFSET ?', (round % 4) * 10);
    for (const [guid, jobNo] of jobs) {
      await this.get(NavigationService).NavigateMain(`JobList/${noList}/Job/${guid}`);
      await shown(() => {
        const [job, ...leaving] = document.querySelectorAll('job');
        const isComplete = !!job?.querySelector('ion-content') && leaving.length === 0;
        return isComplete && job.querySelector('h1')!.textContent.includes(String(jobNo));
      });
    }
  }

  /** Types into the search box above the job lists, and ends when hits are on screen. */
  searchJobs(text: string) {
    return search('job-list-overview', 'job-thumbnail', text);
  }

  /** One look at each row, and the hits as the engine gives them. */
  searchBare(table: string, text: string) {
    select(`SELECT * FROM "${table}" WHERE lower(name) LIKE lower(?)`, `%${text}%`);
  }

  /** Shows all jobs as one list. */
  async openLongList() {
    const [[listGuid]] = select('SELECT jobListGuid FROM job_job_lists_job_list');
    engine().run(
      'INSERT OR IGNORE INTO job_job_lists_job_list (jobGuid, jobListGuid) SELECT guid, ? FROM job',
      [listGuid],
    );
    await this.get(NavigationService).NavigateSideMenu(`JobList/${listGuid}`);
    await shown(() => !!document.querySelector('job-list job-thumbnail'));
  }
}
