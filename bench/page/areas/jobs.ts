import { JobListService } from '@/job/Job/services/job-list.service';
import { NavigationService } from '@/tools/navigation.service';
import { engine, select } from '../engine';
import { search, shown } from '../frames';
import { Measurements } from '../measurements';

export class JobMeasurements extends Measurements {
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
