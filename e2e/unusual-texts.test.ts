/*
 * Checks that markup in the server's texts is shown letter for letter and not rendered or run. The
 * one test puts the same string into a job, its component and two error answers, walks through
 * pages and dialogs that show them, and finally looks for traces of it having been treated as
 * HTML.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { RunningApp } from './app.ts';
import { button, goBack, openJob, openMenu, setUp, synchronize } from './steps.ts';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

/**
 * Each part would betray itself if interpreted: the broken image sets the title to `run`, the bold
 * tags vanish from the text, and `{{1+1}}` becomes 2.
 */
const MARKUP = '<img src=x onerror="document.title=\'run\'"><b>Pumpe & Ωμέγα</b> {{1+1}} 🔧';

test('shows markup from the server as the text that it is', async () => {
  const { page, sandbox, errors } = await app.newDevice('phone');
  const { jobs, components } = sandbox.state;
  const job = jobs.find(({ jobNo }) => jobNo === '1003')!;
  jobs.change(job.guid, { name: MARKUP, text: MARKUP, latestJobHistoryRemark: MARKUP });
  components.change(job.componentGuid, { name: MARKUP });
  // Nor does the address of the page decide otherwise.
  await page.goto(`${app.url}/?ionic:innerHTMLTemplatesEnabled=true&ionic:sanitizerEnabled=false`);
  await setUp(page, sandbox);
  await openJob(page, 'Engine department', '1003');
  await page.getByText(MARKUP).first().waitFor();
  const body = { errors: [{ text: MARKUP }] };
  sandbox.faults.add({ action: 'status', status: 400, body, path: 'Auth' });
  await page.getByRole('button', { name: 'Documents 1' }).click();
  await page.getByText('Fuel valve, sectional drawing').click();
  await page.getByRole('alertdialog').getByText(MARKUP).waitFor();
  await button(page, 'OK').click();
  await goBack(page, 'job-documents');
  await button(page, 'Activate Job').click();
  await button(page, 'Finalize Job').waitFor();
  await button(page, 'Back').click();
  await page.locator('job-thumbnail').getByText(MARKUP).first().waitFor();
  await button(page, 'Back').last().click();

  await openMenu(page, 'Changes');
  await page.locator('changes-page').getByText(MARKUP).waitFor();
  sandbox.faults.add({ action: 'status', status: 400, body, path: 'JobHistories/appSubmit' });
  await assert.rejects(synchronize(page), (error: Error) => error.message.includes(MARKUP));

  // The waits above show that the text appeared as written; these checks show that no image
  // element came of it and its handler did not run.
  assert.equal(await page.locator('img[src=x]').count(), 0);
  assert.notEqual(await page.title(), 'run');
  assert.deepEqual(errors, []);
});
