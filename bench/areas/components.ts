import { type Devices, SEARCHED } from '../device.ts';
import type { Report } from '../figures.ts';

export async function measureComponents(report: Report, { large }: Devices): Promise<void> {
  await large.call('components.openSearch');
  await report.compare({
    what: 'Searching 50,000 components while typing',
    against: 'the search in the engine',
    allowed: 3,
    ours: (round) => large.seconds('components.search', SEARCHED[round]),
    floor: (round) => large.seconds('jobs.searchBare', 'component', SEARCHED[round]),
  });
}
