import type { StdioOptions } from 'node:child_process';
import { chromium } from 'playwright-core';
import { Device, type Size } from '../bench/device.ts';
import { median, Report } from '../bench/figures.ts';
import { serveFolder } from '../e2e/static-server.ts';
import { findOrInstallChromium } from './chromium.ts';
import { runTool } from './run-tool.ts';

const full: Size = { components: 50_000, items: 20_000, jobs: 5_000, forms: 2_000 };
const share = (part: number): Size => ({
  components: full.components * part,
  items: full.items * part,
  jobs: full.jobs * part,
  forms: full.forms * part,
});
const SEARCHED = ['pump', 'valve', 'motor', 'fan', 'filter'];

const executablePath = findOrInstallChromium();
console.log('Building the app for measurements, then measuring. This takes some minutes.\n');
const onlyErrors: StdioOptions = ['ignore', 'ignore', 'inherit'];
const built = await runTool('ng', ['build', '--configuration', 'bench'], onlyErrors);
if (built !== 0) process.exit(1);

const server = await serveFolder('.angular/bench');
const browser = await chromium.launch({ executablePath });
const start = (size: Size) => Device.start(browser, server.url, size);
const devices = [await start(full), await start(share(0.1)), await start(share(0.01))];
const [large, tenth, small] = devices;
// The first run fetches the answers that the later ones read from memory.
for (const device of devices) await firstRun(device);

console.log(
  'All the data: 50,000 components, 20,000 items, 5,000 jobs with their parts, 2,000 forms.\n',
);
const report = new Report();

const images: number[] = [];
await report.compare({
  what: 'Storing 50,000 rows',
  against: 'prepared statements',
  allowed: 1.5,
  async ours() {
    await large.call('prepareStoring');
    const before = await large.call<number>('imagesSaved');
    const seconds = await large.seconds('storeComponents');
    await large.rest();
    images.push((await large.call<number>('imagesSaved')) - before);
    return seconds;
  },
  async floor() {
    await large.call('prepareBareWriter', 'component');
    return large.seconds('writeBare');
  },
});
report.count('  saved images', Math.max(...images), 5);

const gaps: number[] = [];
const time = await report.compare({
  what: 'First run, all the data',
  against: 'reading the answers, prepared statements',
  allowed: 1.5,
  async ours() {
    const { answer, seconds } = await firstRun(large);
    gaps.push(answer.longestGap);
    return seconds;
  },
  floor: () => bareRun(large),
});
const timeOfTenth = await report.compare({
  what: '  a tenth of the data',
  against: 'the same',
  ours: async () => (await firstRun(tenth)).seconds,
  floor: () => bareRun(tenth),
});
report.count('  times as long for ten times the data', time / timeOfTenth, 12);
report.count('  longest time without a new frame, ms', median(gaps), 1000);

await large.call('prepareNextRun');
const { rowsWritten } = await large.call<RunReport>('run');
await report.compare({
  what: 'Next run, nothing new in all the data',
  against: 'reading the answers',
  allowed: 2,
  async ours() {
    await large.rest();
    return large.seconds('run');
  },
  floor: () => large.seconds('readAnswers'),
});
report.count('  rows written', rowsWritten, 100);

// A browser speeds up what it does often: both pages have had the same practice.
for (const device of [large, small]) {
  for (let round = 0; round < 4; round++) await device.call('openJobs', round);
}
await report.compare({
  what: 'Opening 10 of 5,000 jobs',
  against: '10 of 50 jobs',
  allowed: 1.3,
  ours: (round) => large.seconds('openJobs', round),
  floor: (round) => small.seconds('openJobs', round),
});
await report.compare({
  what: 'Searching 5,000 jobs',
  against: 'the search in the engine',
  ours: (round) => large.seconds('searchJobs', SEARCHED[round]),
  floor: (round) => large.seconds('searchBare', 'job', SEARCHED[round]),
});
await large.call('openItemSearch');
await report.compare({
  what: 'Searching 20,000 items and where they lie',
  against: 'the search in the engine',
  ours: (round) => large.seconds('searchItems', SEARCHED[round]),
  floor: (round) => large.seconds('searchBare', 'item', SEARCHED[round]),
});
await large.rest();
await report.compare({
  what: 'Start-up with all the data',
  against: 'with a hundredth of it',
  ours: () => large.restart(),
  floor: () => small.restart(),
});

const { frames, withEmptyRow } = await large.scrollLongList();
if (frames === 0) throw new Error('The list of jobs did not scroll.');
report.count(`Scrolling 5,000 jobs: ${frames} frames, with gaps`, withEmptyRow, 0);

await large.call('prepareComponentSearch');
await report.compare({
  what: 'Searching 50,000 components while typing',
  against: 'the search in the engine',
  ours: (round) => large.seconds('searchComponents', `${SEARCHED[round]} 431`),
  floor: (round) => large.seconds('searchBare', 'component', `${SEARCHED[round]} 431`),
});

await browser.close();
server.close();
await Promise.all(devices.map((device) => device.stop()));

if (report.tooSlow.length > 0) {
  console.error(`\nSlower than allowed: ${report.tooSlow.map((what) => what.trim()).join('; ')}.`);
  process.exit(1);
}

interface RunReport {
  longestGap: number;
  rowsWritten: number;
}

async function firstRun(device: Device) {
  await device.rest();
  await device.call('prepareFirstRun');
  return device.measure<RunReport>('run');
}

async function bareRun(device: Device): Promise<number> {
  await device.call('prepareBareWriter');
  return device.seconds('readAnswersAndWriteBare');
}
