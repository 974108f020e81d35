import { type Devices, SEARCHED } from '../device.ts';
import type { Report } from '../figures.ts';
import { compareReceiving } from './receiving.ts';

export async function measureCounters(report: Report, { large }: Devices): Promise<void> {
  await compareReceiving(report, large, 'counters', 'Receiving 5,000 counters');
  await large.call('counters.open');
  const { frames, withEmptyRow } = await large.scroll('counters');
  report.count(`Scrolling 5,000 counters: ${frames} frames, with gaps`, withEmptyRow, 0);
  await report.compare({
    what: 'Searching 5,000 counters',
    against: 'the search in the engine',
    ours: (round) => large.seconds('counters.search', SEARCHED[round]),
    floor: (round) => large.seconds('jobs.searchBare', 'counter', SEARCHED[round]),
  });
}
