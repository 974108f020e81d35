/*
 * Checks that a component's label leads to its jobs, whether a camera sees it, someone types it or
 * a phone's scanner reads it. Both tests share one app, started with a film of the label, but each
 * has its own device, so they can run at the same time.
 */
import assert from 'node:assert/strict';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, before, describe, test } from 'node:test';
import type { Page } from 'playwright-core';
import { RunningApp } from './app.ts';
import { filmLabel } from './label-film.ts';
import { button, setUp } from './steps.ts';

const LABEL = 'NS-601';

let app: RunningApp;
let folder: string;
before(async () => {
  folder = mkdtempSync(join(tmpdir(), 'label-'));
  const video = join(folder, 'label.y4m');
  writeFileSync(video, filmLabel(LABEL));
  app = await RunningApp.start(undefined, video);
});
after(async () => {
  // The app stops first, as the film it was started with lies in this folder.
  await app.stop();
  rmSync(folder, { recursive: true });
});

describe('the label of a component leads to its jobs', { concurrency: 2 }, () => {
  test('before the camera of a browser, and typed or read by a hand-held scanner', async () => {
    const { page, sandbox, errors } = await app.newDevice('phone');
    await setUp(page, sandbox);
    await button(page, 'Scan a code').click();
    await seeJobs(page);

    // Without `mediaDevices` the page finds no camera, and the dialog for typing opens instead.
    await page.evaluate(() => Reflect.deleteProperty(Navigator.prototype, 'mediaDevices'));
    // The first result has to go, or the second seeJobs could be content with it.
    await button(page, 'Clear').click();
    await button(page, 'Scan a code').click();
    await page.getByRole('dialog', { name: 'Scan a code' }).waitFor();
    await page.keyboard.type(LABEL);
    await page.keyboard.press('Enter');
    await seeJobs(page);
    assert.deepEqual(errors, []);
  });

  test('before the scanner of a phone', async () => {
    const { page, sandbox, shell } = await app.newNativePhone();
    await setUp(page, sandbox);
    await button(page, 'Scan a code').click();
    await seeJobs(page);
    assert.deepEqual(shell.unanswered, []);
  });
});

async function seeJobs(page: Page) {
  await page.getByText('Check crankcase and bedplate').first().waitFor();
  await page.getByText('QR Results').waitFor();
}
