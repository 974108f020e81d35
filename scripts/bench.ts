import type { StdioOptions } from 'node:child_process';
import { chromium } from 'playwright-core';
import { measureComponents } from '../bench/areas/components.ts';
import { measureForms } from '../bench/areas/forms.ts';
import { measureCounters } from '../bench/areas/counters.ts';
import { measureItems } from '../bench/areas/items.ts';
import { measureJobs } from '../bench/areas/jobs.ts';
import { measurePhone } from '../bench/areas/phone.ts';
import { measureRuns } from '../bench/areas/runs.ts';
import { measureStartUp } from '../bench/areas/start-up.ts';
import { measureStock } from '../bench/areas/stock.ts';
import { Device, type Devices, type Size } from '../bench/device.ts';
import { Report } from '../bench/figures.ts';
import { serveFolder } from '../e2e/static-server.ts';
import { findOrInstallChromium } from './chromium.ts';
import { runTool } from './run-tool.ts';

/** `npm run bench jobs` measures one area alone. */
const areas = {
  runs: measureRuns,
  jobs: measureJobs,
  items: measureItems,
  components: measureComponents,
  forms: measureForms,
  stock: measureStock,
  counters: measureCounters,
  'start-up': measureStartUp,
  phone: measurePhone,
};

const full: Size = {
  components: 50_000,
  items: 20_000,
  jobs: 5_000,
  counters: 5_000,
  forms: 2_000,
};
const share = (part: number): Size => ({
  components: full.components * part,
  items: full.items * part,
  jobs: full.jobs * part,
  counters: full.counters * part,
  forms: full.forms * part,
});

const executablePath = findOrInstallChromium();
console.log('Building the app for measurements, then measuring. This takes some minutes.\n');
const onlyErrors: StdioOptions = ['ignore', 'ignore', 'inherit'];
const built = await runTool('ng', ['build', '--configuration', 'bench'], onlyErrors);
if (built !== 0) process.exit(1);

const server = await serveFolder('.angular/bench');
const browser = await chromium.launch({ executablePath });
const start = (size: Size) => Device.start(browser, server.url, size);
const devices: Devices = {
  large: await start(full),
  tenth: await start(share(0.1)),
  small: await start(share(0.01)),
};

console.log(
  'All the data: 50,000 components, 20,000 items, 5,000 jobs with their parts, 5,000 counters, 2,000 forms.\n',
);
const report = new Report();
const chosen = process.argv.slice(2);
for (const [name, measure] of Object.entries(areas)) {
  if (chosen.length === 0 || chosen.includes(name)) await measure(report, devices, browser);
}

await browser.close();
server.close();
await Promise.all(Object.values(devices).map((device) => device.stop()));

if (report.tooSlow.length > 0) {
  console.error(`\nSlower than allowed: ${report.tooSlow.map((what) => what.trim()).join('; ')}.`);
  process.exit(1);
}
