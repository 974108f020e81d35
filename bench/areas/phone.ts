import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser } from 'playwright-core';
import { Shell } from '../../e2e/native/shell.ts';
import { Device, type Devices } from '../device.ts';
import type { Report } from '../figures.ts';

/** A phone's bridge carries each message as one text, several times over. */
const LONGEST_MESSAGE = 5_000_000;

/** What a first run and the next one send across the bridge of a phone, whose database is the system's. */
export async function measurePhone(report: Report, { large }: Devices, browser: Browser) {
  const folder = mkdtempSync(join(tmpdir(), 'phone-'));
  const shell = new Shell(browser, '.angular/bench', folder, {}, '/');
  const phone = await Device.connect(await shell.start(), large.sandbox);
  for (const [what, messages] of [
    ['First run on a phone', 1000],
    ['Next run on a phone', 300],
  ] as const) {
    Object.assign(shell.traffic, { messages: 0, characters: 0, longest: 0 });
    const { seconds } = await phone.measure('runs.run');
    report.count(`${what}, seconds`, seconds, 120);
    report.count('  messages across the bridge', shell.traffic.messages, messages);
    report.count('  characters in the longest', shell.traffic.longest, LONGEST_MESSAGE);
  }
  await shell.kill();
  rmSync(folder, { recursive: true, force: true });
}
