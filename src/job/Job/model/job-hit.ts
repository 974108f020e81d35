import type { JobListEntity } from './job-list.entity';
import type { JobRow } from './job.entity';

/** A job that a search has found on one of its lists. Of a job nearby, the list does not matter. */
export interface JobHit {
  /** Tells the hit from the same job on another list. */
  guid: string;
  job: JobRow;
  jobList?: Pick<JobListEntity, 'guid' | 'name'>;
}
