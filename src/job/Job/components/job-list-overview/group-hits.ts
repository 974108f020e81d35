import type { JobListEntity } from '../../model/job-list.entity';
import type { JobEntity } from '../../model/job.entity';

/** Hits of a job search under the list they are on; a hit whose lists do not matter stands alone. */
export interface SearchJobListObject {
  jobList?: JobListEntity;
  jobs: JobEntity[];
}

/** A job on several lists shows under each of them, a job on none not at all. */
export function createSearchList(hits: readonly JobEntity[]): SearchJobListObject[] {
  const groups = new Map<string, SearchJobListObject>();
  for (const job of hits) {
    if (!job.jobLists) groups.set(job.guid, { jobs: [job] });
    for (const jobList of job.jobLists ?? []) {
      const group = groups.get(jobList.guid);
      if (group) group.jobs.push(job);
      else groups.set(jobList.guid, { jobList, jobs: [job] });
    }
  }
  return [...groups.values()];
}

/** The groups with no more than `count` hits in all. */
export function firstHits(
  groups: readonly SearchJobListObject[],
  count: number,
): SearchJobListObject[] {
  const first: SearchJobListObject[] = [];
  for (const { jobList, jobs } of groups) {
    if (count <= 0) break;
    first.push({ jobList, jobs: jobs.slice(0, count) });
    count -= jobs.length;
  }
  return first;
}
