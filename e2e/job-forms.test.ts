import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Page } from 'playwright-core';
import { decideForm } from '../sandbox/forms.ts';
import { everySize, RunningApp, type Sandbox } from './app.ts';
import { choose, fillOutPermit, submit } from './form-steps.ts';
import { button, goBack, openJob, setUp, synchronize } from './steps.ts';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

const JOB = 'Inspect ballast tank 3 port';

/** The job asks for a permit before it is activated, and for a record before it is finalized. */
function askForForms({ state }: Sandbox) {
  const job = state.jobs.find(({ name }) => name === JOB)!;
  const links = job['jobFormTemplates'] as { activation: boolean }[];
  const jobFormTemplates = links.map((link) => ({ ...link, completion: !link.activation }));
  state.jobs.change(job.guid, { jobFormTemplates });
}

async function isHeldUp(page: Page, step: string) {
  await button(page, step).click();
  await page.getByText('forms have not been filled out or approved').waitFor();
  await button(page, 'OK').click();
  await page.getByRole('alertdialog').waitFor({ state: 'detached' });
}

describe('a job waits for its forms', { concurrency: 2 }, () => {
  for (const size of everySize) {
    test(`before it is activated and before it is finalized, on a ${size}`, async () => {
      const { page, sandbox, errors } = await app.newDevice(size);
      askForForms(sandbox);
      await setUp(page, sandbox);
      await openJob(page, 'Deck department', JOB);
      await isHeldUp(page, 'Activate Job');

      await fillOutPermit(page);
      await isHeldUp(page, 'Activate Job');

      // The office has the last word on a permit.
      if (size === 'phone') await goBack(page, 'job');
      await synchronize(page);
      const [{ kolvaneFormNo }] = sandbox.state.forms.all(({ guid }) => guid === formOf(sandbox));
      decideForm(sandbox.state, kolvaneFormNo, { status: 'Approved' });
      await synchronize(page);
      await page.locator('job-thumbnail').getByText(JOB).click();
      await button(page, 'Activate Job').click();

      await page.getByRole('button', { name: 'Time used' }).click();
      await button(page, 'Register time').click();
      await button(page, '+1 h').click();
      await button(page, 'OK').click();
      await goBack(page, 'jobhistory-resources');
      await isHeldUp(page, 'Finalize Job');
      await page.getByRole('button', { name: 'Fill out Forms' }).click();
      await choose(page, 'Free of leaks?', 'Yes');
      await submit(page);
      await button(page, 'Finalize Job').click();
      await page.locator('complete-job-dialog').waitFor();
      assert.deepEqual(errors, []);
    });
  }
});

/** The form that the installation has linked to the job. */
function formOf({ state }: Sandbox): string {
  const job = state.jobs.find(({ name }) => name === JOB)!;
  const links = job['jobFormTemplates'] as { activation: boolean; formGuid: string }[];
  return links.find(({ activation }) => activation)!.formGuid;
}
