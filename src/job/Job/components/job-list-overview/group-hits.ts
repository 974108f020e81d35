/*
 * Walks once through the first hits and gathers neighbours on the same list into one group,
 * keeping their order.
 */
import type { Rows } from '@/tools/found-rows';
import type { JobHit } from '../../model/job-hit';
import type { JobRow } from '../../model/job.entity';

interface SearchJobListObject extends Pick<JobHit, 'jobList'> {
  jobs: JobRow[];
}

/** The first hits, under the lists that they are on. */
export function createSearchList(hits: Rows<JobHit>, count: number): SearchJobListObject[] {
  const groups: SearchJobListObject[] = [];
  for (let index = 0; index < Math.min(count, hits.length); index++) {
    const hit = hits.at(index);
    if (!hit) continue;
    // Only the last group is compared, so hits must come ordered by list: lists A, A, B, A give
    // three groups, with A twice. Neighbouring hits without a list share one.
    const group = groups.at(-1);
    if (group && group.jobList?.guid === hit.jobList?.guid) group.jobs.push(hit.job);
    else groups.push({ jobList: hit.jobList, jobs: [hit.job] });
  }
  return groups;
}
