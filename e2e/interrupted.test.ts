import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Page } from 'playwright-core';
import { RunningApp, type Sandbox } from './app.ts';
import { button, openJob, openMenu, setUp, synchronize } from './steps.ts';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

/** The job of the sample data on which somebody has booked 1.5 hours: here it was the user. */
const BEGUN = '1030';

function bookedHours({ state }: Sandbox) {
  const { jobHistoryGuid } = state.jobs.find(({ jobNo }) => jobNo === BEGUN)!;
  return state.jobHistories.get(jobHistoryGuid)!.resources;
}

/**
 * Closes the app in the middle of a run, when the request has left and its answer has not come. The route
 * stays: removing one while the page loads can leave some of its files without any answer, and the screen
 * blank.
 */
async function closeAt(page: Page, path: string, isTaken: boolean): Promise<void> {
  let isClosed = false;
  const arrived = new Promise<void>((resolve) =>
    page.route(`**/${path}`, async (route) => {
      if (isClosed) return route.continue();
      if (isTaken) await route.fetch();
      resolve();
    }),
  );
  await button(page, 'Synchronize').click();
  await arrived;
  page.once('framenavigated', () => (isClosed = true));
  await page.reload();
}

describe('closing the app in the middle of a run', { concurrency: true }, () => {
  for (const [path, isTaken] of [
    ['Auth', false],
    ['JobHistories/appSubmit', false],
    ['JobHistories/appSubmit', true],
    ['Jobs/appRequest', true],
  ] as const) {
    test(`loses and doubles nothing, at ${path}, ${isTaken ? 'taken' : 'not taken'}`, async () => {
      const { page, sandbox, errors } = await app.newDevice('tablet');
      const [line] = bookedHours(sandbox);
      Object.assign(line, { resourceNo: 'E-01' });
      await setUp(page, sandbox);
      await openJob(page, 'Engine department', BEGUN);
      await page.getByRole('button', { name: 'Time used' }).click();
      await page.locator('jobhistory-resource-item').getByText('E-01').click();
      await button(page, '+1 h').click();
      await button(page, 'OK').click();
      await page.getByText('2 h 30 m').first().waitFor();

      await closeAt(page, path, isTaken);
      await synchronize(page);
      assert.deepEqual(
        bookedHours(sandbox).map(({ manhour }) => manhour),
        [2.5],
      );
      await button(page, 'Back').last().click();
      await openMenu(page, 'Changes');
      await page.getByText('Everything is synced with KOLVANE').waitFor();
      assert.deepEqual(errors, []);
    });
  }
});
