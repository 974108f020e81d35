import type { StdioOptions } from 'node:child_process';
import { chromium } from 'playwright-core';
import { DrivenDevice, DrivenPhone, type Size } from '../bench/device.ts';
import type { Devices } from '../bench/page/devices.ts';
import { serveFolder } from '../e2e/static-server.ts';
import { findOrInstallChromium } from './chromium.ts';
import { runTool } from './run-tool.ts';

const full: Size = {
  components: 50_000,
  items: 20_000,
  jobs: 5_000,
  counters: 5_000,
  forms: 2_000,
};
const share = (part: number) =>
  Object.fromEntries(
    Object.entries(full).map(([name, count]) => [name, count * part]),
  ) as unknown as Size;

const executablePath = findOrInstallChromium();
console.log('Building the app for measurements, then measuring. This takes some minutes.\n');
const onlyErrors: StdioOptions = ['ignore', 'ignore', 'inherit'];
const built = await runTool('ng', ['build', '--configuration', 'bench'], onlyErrors);
if (built !== 0) process.exit(1);

const server = await serveFolder('.angular/bench');
const browser = await chromium.launch({ executablePath });
const start = (size: Size) => DrivenDevice.start(browser, server.url, size);
const starts: Record<keyof Devices, () => Promise<DrivenDevice>> = {
  large: () => start(full),
  tenth: () => start(share(0.1)),
  small: () => start(share(0.01)),
  ship: () => start({ ...share(0.02), jobs: 1_000 }),
  phone: () => DrivenPhone.startPhone(browser, full),
};
const devices = new Map<keyof Devices, Promise<DrivenDevice>>();

type Method = (...values: unknown[]) => unknown;

async function drive(name: keyof Devices, method: string, values: unknown[]): Promise<unknown> {
  if (!devices.has(name)) devices.set(name, starts[name]());
  const device = (await devices.get(name)) as unknown as Record<string, Method>;
  return device[method](...values);
}

console.log(
  'All the data: 50,000 components, 20,000 items, 5,000 jobs with their parts, 5,000 counters, 2,000 forms.\n',
);
const page = await browser.newPage();
page.on('console', (message) => console.log(message.text()));
await page.exposeFunction('drive', drive);
await page.goto(`${server.url}/#measure`);
await page.waitForFunction('window.measure');
const tooSlow = await page.evaluate(
  // `npm run bench jobs` measures one area alone.
  (chosen) =>
    (window as unknown as { measure(chosen: string[]): Promise<string[]> }).measure(chosen),
  process.argv.slice(2),
);

for (const device of devices.values()) await (await device).stop();
await browser.close();
server.close();

if (tooSlow.length > 0) {
  console.error(`\nSlower than allowed: ${tooSlow.map((what) => what.trim()).join('; ')}.`);
  process.exit(1);
}
