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

  test('finds all of the dialog for hours in reach, and scrolls no wheels by mistake', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', 'Change lubricating oil and filters');
    await button(page, 'Activate Job').click();
    await page.getByRole('button', { name: 'Time used' }).click();
    await button(page, 'Register time').click();
    for (const step of ['+1 h', '+1 h', '+15 m']) await button(page, step).click();
    const faults: string[] = [];
    // What the clock and the home bar take at the top, at the bottom and at the sides.
    for (const [width, height, top, bottom, sides] of [
      [320, 568, 20, 0, 0],
      [393, 852, 59, 34, 0],
      [640, 360, 24, 0, 0],
      [852, 393, 0, 21, 59],
      [915, 412, 24, 24, 0],
    ] as const) {
      await page.setViewportSize({ width, height });
      const bars = { top, bottom, left: sides, right: sides };
      for (const text of ['100%', '130%', '200%']) {
        const found = await page.locator('manhour-picker').evaluate(
          async (dialog, { bars, text }) => {
            const { style } = document.documentElement;
            style.setProperty('--base-font-size', text);
            for (const [side, size] of Object.entries(bars)) {
              style.setProperty(`--ion-safe-area-${side}`, `${size}px`);
            }
            await new Promise((resolve) => setTimeout(resolve, 200));
            const box = dialog.getBoundingClientRect();
            const room = { bottom: innerHeight - bars.bottom, right: innerWidth - bars.right };
            return {
              'px too high': dialog.scrollHeight - dialog.clientHeight,
              'px under the bars': Math.round(
                Math.max(
                  bars.top - box.top,
                  bars.left - box.left,
                  box.bottom - room.bottom,
                  box.right - room.right,
                ),
              ),
            };
          },
          { bars, text },
        );
        for (const [fault, size] of Object.entries(found)) {
          if (size > 0) faults.push(`${size} ${fault} at ${width} x ${height}, ${text}`);
        }
      }
    }
    assert.deepEqual(faults, []);
    // What stands there has not moved along.
    await page.locator('manhour-picker .total').getByText('2 h 15 m').waitFor();
  });
});
