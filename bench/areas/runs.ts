import type { Device, Devices } from '../device.ts';
import { median, type Report } from '../figures.ts';

/** Milliseconds that a request takes: at the desk, on a good and on a poor link of a ship. */
const LINKS = [0, 100, 600];

export async function measureRuns(report: Report, { large, tenth }: Devices): Promise<void> {
  const images: number[] = [];
  await report.compare({
    what: 'Storing 50,000 rows',
    against: 'prepared statements',
    allowed: 1.5,
    async ours() {
      await large.call('runs.prepareStoring');
      const before = await large.call<number>('runs.imagesSaved');
      const { seconds } = await large.measure('runs.storeComponents', [], true);
      images.push((await large.call<number>('runs.imagesSaved')) - before);
      return seconds;
    },
    async floor() {
      await large.call('runs.prepareBareWriter', 'component');
      return large.seconds('runs.writeBare');
    },
  });
  report.count('  saved images', Math.max(...images), 5);

  const gaps: number[] = [];
  const time = await report.compare({
    what: 'First run, all the data',
    against: 'reading the answers, prepared statements',
    allowed: 1.5,
    async ours() {
      const { answer, seconds } = await large.firstRun();
      gaps.push(answer);
      return seconds;
    },
    floor: () => bareRun(large),
  });
  const timeOfTenth = await report.compare({
    what: '  a tenth of the data',
    against: 'the same',
    ours: async () => (await tenth.firstRun()).seconds,
    floor: () => bareRun(tenth),
  });
  report.count('  times as long for ten times the data', time / timeOfTenth, 12);
  report.count('  longest time without a new frame, ms', median(gaps), 1000);

  await large.call('runs.prepareNextRun');
  const before = await large.call<number>('runs.rowsWritten');
  await large.call('runs.run');
  const rows = (await large.call<number>('runs.rowsWritten')) - before;
  for (const delay of LINKS) {
    await large.call('runs.setDelay', delay);
    await report.compare({
      what: `Next run, nothing new, ${delay} ms a request`,
      against: 'its requests alone',
      // Without a delay there is nothing to wait for: what is left is a moment for the dialog.
      allowed: delay === 0 ? 2 : 1.5,
      async ours() {
        await large.rest();
        return large.seconds('runs.run');
      },
      floor: () => large.seconds('runs.askOnly'),
    });
  }
  await large.call('runs.setDelay', 0);
  report.count('  rows written', rows, 100);
}

async function bareRun(device: Device): Promise<number> {
  await device.call('runs.prepareBareWriter');
  return device.seconds('runs.readAnswersAndWriteBare');
}
