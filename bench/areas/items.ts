import { type Devices, SEARCHED } from '../device.ts';
import type { Report } from '../figures.ts';

export async function measureItems(report: Report, { large }: Devices): Promise<void> {
  await large.call('items.openItemSearch');
  await report.compare({
    what: 'Searching 20,000 items and where they lie',
    against: 'the search in the engine',
    allowed: 8,
    ours: (round) => large.seconds('items.searchItems', SEARCHED[round]),
    floor: (round) => large.seconds('jobs.searchBare', 'item', SEARCHED[round]),
  });
}
