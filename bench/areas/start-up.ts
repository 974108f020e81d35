import type { Devices } from '../device.ts';
import type { Report } from '../figures.ts';

export async function measureStartUp(report: Report, { large, small }: Devices): Promise<void> {
  await large.rest();
  await report.compare({
    what: 'Start-up with all the data',
    against: 'with a hundredth of it',
    allowed: 1.5,
    ours: () => large.restart(),
    floor: () => small.restart(),
  });

  await large.call('jobs.openLongList');
  const { frames, withEmptyRow } = await large.scroll('job-list');
  if (frames === 0) throw new Error('The list of jobs did not scroll.');
  report.count(`Scrolling 5,000 jobs: ${frames} frames, with gaps`, withEmptyRow, 0);
}
