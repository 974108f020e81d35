import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { RunningApp } from './app.ts';
import { createForm } from './form-steps.ts';
import { button, openJob, openMenu, setUp, takePicture } from './steps.ts';

let app: RunningApp;
before(async () => void (app = await RunningApp.start()));
after(() => app.stop());

/** The second tap comes as soon as the first has done its work, before anybody has read what that was. */
async function tapTwice(page: Page, target: Locator, outcome: Locator): Promise<void> {
  // Else the first one is too hasty itself.
  await page.waitForTimeout(500);
  const { x, y, width, height } = (await target.boundingBox())!;
  await page.touchscreen.tap(x + width / 2, y + height / 2);
  await outcome.waitFor();
  await page.touchscreen.tap(x + width / 2, y + height / 2);
  await page.waitForTimeout(500);
}

describe('a hand in a glove', { concurrency: 3 }, () => {
  test('deletes one picture with a double tap', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    await page.locator('job-list-overview').getByRole('button', { name: 'Add' }).click();
    await page.getByText('The Job is not finalized yet').click();
    await page.locator('create-job').getByText('Documents').click();
    for (let count = 0; count < 3; count++) await takePicture(page);
    await page.locator('picture-gallery').getByRole('button').nth(2).click();
    const place = page.locator('jobhistory-picture-popover .pager');
    await place.getByText('3 / 3').waitFor();
    await tapTwice(page, button(page, 'Delete'), place.getByText('2 / 2'));
    assert.match(await place.innerText(), /2 \/ 2/);
  });

  test('turns one page of a form with a double tap', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    await openMenu(page, 'Forms');
    await createForm(page, 'Permits', 'Hot-work permit');
    const second = page.locator('.page-indicator-element-active:nth-child(2)');
    await tapTwice(page, button(page, 'Next'), second);
    assert.equal(await second.count(), 1);
  });

  test('scrolls no dialog whose wheels it would turn', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', 'Change lubricating oil and filters');
    await button(page, 'Activate Job').click();
    await page.getByRole('button', { name: 'Time used' }).click();
    await button(page, 'Register time').click();
    for (const step of ['+1 h', '+1 h', '+15 m']) await button(page, step).click();
    const faults: string[] = [];
    for (const [width, height] of [
      [320, 568],
      [390, 844],
      [640, 360],
      [915, 412],
    ]) {
      await page.setViewportSize({ width, height });
      for (const text of ['100%', '130%', '200%']) {
        const hidden = await page.locator('manhour-picker').evaluate(async (dialog, size) => {
          document.documentElement.style.setProperty('--base-font-size', size);
          await new Promise((resolve) => setTimeout(resolve, 200));
          return dialog.scrollHeight - dialog.clientHeight;
        }, text);
        if (hidden > 0) faults.push(`${hidden} px too high at ${width} x ${height}, ${text}`);
      }
    }
    assert.deepEqual(faults, []);
    // What stands there has not moved along.
    await page.locator('manhour-picker .total').getByText('2 h 15 m').waitFor();
  });
});
