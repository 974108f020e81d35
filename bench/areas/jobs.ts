import { type Devices, SEARCHED } from '../device.ts';
import type { Report } from '../figures.ts';

export async function measureJobs(report: Report, { large, small }: Devices): Promise<void> {
  // A browser speeds up what it does often: both pages have had the same practice.
  for (const device of [large, small]) {
    for (let round = 0; round < 4; round++) await device.call('jobs.openJobs', round);
  }
  await report.compare({
    what: 'Opening 10 of 5,000 jobs',
    against: '10 of 50 jobs',
    allowed: 1.3,
    ours: (round) => large.seconds('jobs.openJobs', round),
    floor: (round) => small.seconds('jobs.openJobs', round),
  });
  await report.compare({
    what: 'Searching 5,000 jobs',
    against: 'the search in the engine',
    ours: (round) => large.seconds('jobs.searchJobs', SEARCHED[round]),
    floor: (round) => large.seconds('jobs.searchBare', 'job', SEARCHED[round]),
  });
}
