/*
 * Draws the two README pictures, `docs/job.png` and `docs/form.png`, from the running app. Two
 * walks run side by side, each on its own device and sandbox page: one works on a job on a phone
 * and joins three screenshots, the other fills in a form on a tablet. Both set the typeface before
 * anything is captured.
 */
import type { Page } from 'playwright-core';
import type { RunningApp } from './app.ts';
import { choose, type } from './form-steps.ts';
import { button, goBack, openJob, registerTime, setUp, takePicture } from './steps.ts';

// What a stranger sees first: one job from the list to its last filter, and a permit on a tablet.

const JOB = 'Change lubricating oil and filters';

export async function takeReadmePictures(app: RunningApp): Promise<void> {
  await Promise.all([workOnPhone(app), fillInPermitOnTablet(app)]);
}

async function workOnPhone(app: RunningApp): Promise<void> {
  const { context, page, sandbox } = await app.newDevice('phone');
  await writeAsPhonesDo(page);
  await setUp(page, sandbox);
  await openJob(page, 'Engine department', JOB);
  await button(page, 'Activate Job').click();
  // The steps add up to 60 + 60 + 15 + 15 = 150 minutes, the sum that registerTime waits for.
  await registerTime(page, ['+1 h', '+1 h', '+15 m', '+15 m'], '2 h 30 m');

  await page.getByRole('button', { name: 'Remarks' }).click();
  const remarks = page.locator('jobhistory-remarks');
  await remarks.getByPlaceholder('Type your remark').fill('Metal chips in the old oil filter.');
  await goBack(page, 'jobhistory-remarks');

  await page.getByRole('button', { name: 'Items' }).first().click();
  await button(page, 'Register item usage').click();
  // Lithium has to stay last: the loop keeps this order, and the search typed for it stays in the
  // field and would hide items that came after.
  const amounts = { 'Lubricating oil filter': '2', 'Fuel oil filter element': '2', Lithium: '0.5' };
  for (const [name, amount] of Object.entries(amounts)) {
    const item = page.locator('jobhistory-itemsearch jobhistory-itemusage-thumbnail', {
      hasText: name,
    });
    // Only the last one is not planned.
    if (name === 'Lithium') await page.getByPlaceholder('Search').fill(name);
    await item.getByRole('button').first().click();
    await item.getByLabel('Engine store').fill(amount);
  }
  await goBack(page, 'jobhistory-itemsearch');
  for (const name of Object.keys(amounts)) {
    await page.locator('jobhistory-itemusage').getByRole('button', { name }).click();
  }
  // Pictures are taken as the walk passes, from the innermost screen outwards: items, then the
  // job, then the list. The sheet below puts them in the order of use.
  const items = await page.screenshot();
  await goBack(page, 'jobhistory-itemusage');

  // Comes before the screenshot of the job, so that the job is shown with all its entries made.
  await page.getByRole('button', { name: 'Pictures' }).click();
  await takePicture(page);
  await goBack(page, 'jobhistory-picture');
  const job = await page.screenshot();
  await goBack(page, 'job');
  // Waits for the list to show its count again; otherwise the screenshot could catch it half
  // drawn.
  await page.getByText('Results: 27').waitFor();
  const list = await page.screenshot();

  const sheet = await context.newPage();
  const shown = [list, job, items].map(
    (image) => `<img src="data:image/png;base64,${image.toString('base64')}">`,
  );
  // Inside the 24 px margins 1242 px are left. Three pictures of 390 px take 1170, so two gaps of
  // 36 px remain between them. The height leaves 844 px for each picture.
  await sheet.setViewportSize({ width: 1290, height: 892 });
  await sheet.setContent(`
    <style>
      body { display: flex; justify-content: space-between; margin: 24px; }
      img { width: 390px; border-radius: 24px; box-shadow: 0 0 0 2px #7f8c99; }
    </style>
    ${shown.join('')}`);
  // The page sets no background of its own, so the gaps and the rounded corners become transparent
  // and fit a light or a dark README.
  await sheet.screenshot({ path: 'docs/job.png', omitBackground: true });
}

async function fillInPermitOnTablet(app: RunningApp): Promise<void> {
  const { page, sandbox } = await app.newDevice('tablet');
  await writeAsPhonesDo(page);
  await page.setViewportSize({ width: 1180, height: 710 });
  await setUp(page, sandbox);
  await page.locator('job-list-overview').getByText('Deck department').click();
  await page.locator('job-list').getByText('Inspect ballast tank 3 port').click();
  await page.getByRole('button', { name: 'Fill out Forms' }).click();
  await type(page, 'Space to enter', 'Ballast tank 3, port');
  await choose(page, 'Has the space been ventilated?', 'Yes');
  await type(page, 'Oxygen', '20.9');
  await page.getByLabel('A watch stands at the entrance').check();
  // No row is cut where the list begins.
  const first = page.locator('job-list').getByRole('button', { name: 'foam monitors' });
  // Called without arguments, it moves the row to the top edge of the list as far as that can
  // scroll, even when the row is already in view.
  await first.evaluate((row) => row.scrollIntoView());
  await page.screenshot({ path: 'docs/form.png' });
}

/** The usual type of this machine may be wider than that of phones, and reach out of its lines. */
async function writeAsPhonesDo(page: Page): Promise<void> {
  // `!important` lets this value win over the app's ordinary one. The tag belongs to the loaded
  // document and a reload would drop it.
  await page.addStyleTag({ content: 'html { --ion-font-family: Arial, sans-serif !important }' });
}
