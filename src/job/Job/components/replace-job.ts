import type { JobEntity } from '../model/job.entity';

/** The same rows, with the new state of one job in the place of its old one. */
export function replaceJob(jobs: readonly JobEntity[], job: JobEntity): JobEntity[] {
  return jobs.map((old) => (old.guid === job.guid ? job : old));
}
