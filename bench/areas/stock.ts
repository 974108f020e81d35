import { type Devices, SEARCHED } from '../device.ts';
import { median, type Report } from '../figures.ts';
import { compareReceiving } from './receiving.ts';

/** Shorter, and nobody sees the screen stand still. */
const SHORT_PAUSE = 200;

export async function measureStock(report: Report, { large }: Devices): Promise<void> {
  await compareReceiving(report, large, 'stock', 'Receiving 20,000 items in 60,000 places');
  await large.call('stock.open');
  const pauses: number[] = [];
  for (const _ of SEARCHED) pauses.push(await large.call('stock.lookIntoWarehouse', 'ES'));
  report.count('Opening a warehouse: the screen stands still, ms', median(pauses), SHORT_PAUSE);
  const whileTyping: number[] = [];
  await report.compare({
    what: 'Searching 60,000 places',
    against: 'the search in the engine',
    async ours(round) {
      const { answer, seconds } = await large.measure<number>('stock.search', [SEARCHED[round]]);
      whileTyping.push(answer);
      return seconds;
    },
    floor: (round) => large.seconds('jobs.searchBare', 'item', SEARCHED[round]),
  });
  report.count('  the screen stands still, ms', median(whileTyping), SHORT_PAUSE);
  const { frames, withEmptyRow } = await large.scroll('stock');
  report.count(`Scrolling the hits: ${frames} frames, with gaps`, withEmptyRow, 0);
}
