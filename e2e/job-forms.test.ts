import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import { decideForm } from '../sandbox/forms.ts';
import { everySize, RunningApp } from './app.ts';
import { choose, pickDate, sign, submit, turnPage, type } from './form-steps.ts';
import { button, findJobs, goBack, openJob, setUp, synchronize } from './steps.ts';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

describe('a job waits for its forms', { concurrency: 2 }, () => {
  for (const size of everySize) {
    test(`before it is activated, on a ${size}`, async () => {
      const { page, sandbox, errors } = await app.newDevice(size);
      await setUp(page, sandbox);
      const job = 'Clean the scavenge air space';
      await openJob(page, 'Engine department', job);
      await button(page, 'Activate Job').click();
      await page.getByText('forms have not been filled out or approved').waitFor();
      await button(page, 'OK').click();

      await page.getByRole('button', { name: /Fill out/i }).click();
      await page.locator('job-form-thumbnail').getByText('enclosed space').click();
      await type(page, 'Space to enter', 'Scavenge air receiver');
      await choose(page, 'Has the space been ventilated?', 'Yes');
      await type(page, 'Oxygen', '20,9');
      await turnPage(page);
      await pickDate(page, 'Valid until');
      await sign(page, 'Responsible officer');
      await submit(page);

      // The office has the last word on a permit.
      await page.getByText('Awaiting Approval').waitFor();
      const sendForm = async () => {
        if (size === 'phone') {
          await goBack(page, 'job-activation-forms');
          await goBack(page, 'job');
        }
        await synchronize(page);
        await findJobs(page, 'Engine department', job);
      };
      await sendForm();
      const [form] = sandbox.state.forms.all(({ status }) => status === 'AwaitingApproval');
      decideForm(sandbox.state, String(form.kolvaneFormNo), { status: 'Approved' });
      assert.deepEqual(errors, []);
    });
  }
});
