import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Page } from 'playwright-core';
import { type Device, everySize, picture, RunningApp, type Size } from './app.ts';
import {
  button,
  chooseInMenu,
  goBack,
  openMenu,
  registerTime,
  scan,
  setUp,
  synchronize,
  takePicture,
  wayBack,
} from './steps.ts';

const PUMP = 'Cargo pump no. 1';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

describe('jobs made on the spot', { concurrency: 3 }, () => {
  for (const size of everySize) {
    test(`a repair reported from the pump's label, on a ${size}`, () => reportRepair(size));
    test(`a job begun in the lists, left and saved, on a ${size}`, () => leaveHalfWay(size));
    test(`a component that now stands elsewhere, on a ${size}`, () => moveComponent(size));
  }
});

async function openPump({ page }: Device): Promise<void> {
  await openMenu(page, 'Components');
  await scan(page, 'move-component-search', 'NS-301-01');
  const search = page.locator('move-component-search');
  await search.getByText('Search results: 1').waitFor();
  await search.getByText(PUMP).first().click();
  await page.locator('component-detail').getByText('Job histories').waitFor();
}

const row = (page: Page, name: string) =>
  page.locator('create-job ion-item').filter({ hasText: name });

async function begin(page: Page, state: string): Promise<void> {
  await page.locator('create-job-dialog').getByText(state).click();
  await page.locator('create-job').getByText('Details').waitFor();
}

/** Ticks a record for the new job, and comes back to it. */
async function pick(page: Page, kind: string, screen: string, name: string): Promise<void> {
  await row(page, kind).click();
  await page.locator(screen).getByRole('checkbox', { name }).click();
  await goBack(page, screen);
}

async function reportRepair(size: Size): Promise<void> {
  const device = await app.newDevice(size);
  const { context, page, sandbox, errors } = device;
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 55.4612, longitude: 8.4331 });
  await setUp(page, sandbox);
  await openPump(device);
  await page.locator('component-detail').getByText('Job histories').click();
  await page.getByText('Megger test of cargo pump motor').first().waitFor();
  await goBack(page, 'jobhistoryview-list');
  await button(page, 'Create Job').click();
  await begin(page, 'The Job is finalized');

  await row(page, 'Job Template').click();
  await page.getByRole('checkbox', { name: 'Pump repair' }).click();
  await row(page, 'Expected Faults').waitFor();
  assert.equal(await page.getByLabel('Job Name').inputValue(), 'Repair pump');
  await row(page, 'Resources').click();
  await page.locator('job-resources').getByText('Add Resource').click();
  await page.locator('job-resource-search').getByRole('checkbox', { name: 'E-01' }).click();
  await goBack(page, 'job-resource-search');
  await pick(page, 'Expected Faults', 'job-expected-fault-search', 'Leakage');
  await row(page, 'Documents').click();
  await takePicture(page);
  await goBack(page, 'create-job-documents');
  await row(page, 'Coordinates').click();
  await page.getByText('Use my location on the Job').click();
  await button(page, 'Yes').click();
  await page.locator('job-coordinates').getByText('55.4612').waitFor();
  await goBack(page, 'job-coordinates');

  await button(page, 'Create Job').click();
  await page.getByRole('alertdialog').getByText('Time used').waitFor();
  await button(page, 'OK').click();
  await registerTime(page, ['+1 h'], '1 h 0 m');
  await page.getByRole('button', { name: 'Remarks' }).click();
  await page.getByPlaceholder('Type your remark').first().fill('Seal replaced.');
  await goBack(page, 'jobhistory-remarks');
  await page.getByRole('button', { name: 'Pictures' }).click();
  await takePicture(page);
  await goBack(page, 'jobhistory-picture');
  await picture(device, 'new-job');
  await button(page, 'Create Job').click();
  await page.locator('component-detail').getByText('Job histories').waitFor();

  if (size === 'phone') await goBack(page, 'component-detail');
  await openMenu(page, 'Jobs');
  await page.locator('ion-segment-button', { hasText: 'Added Jobs' }).click();
  await page.locator('job-thumbnail').getByText('Repair pump').waitFor();
  await synchronize(page);
  await page.locator('job-thumbnail').getByText('Repair pump').waitFor({ state: 'detached' });

  const { jobs, jobHistories } = sandbox.state;
  const made = jobs.all(({ name }) => name === 'Repair pump');
  const bookings = jobHistories.all(({ jobGuid }) => jobGuid === made[0]?.guid);
  const values = (parts: unknown, key: string) =>
    (parts as Record<string, unknown>[]).map((part) => part[key]).sort();
  assert.deepEqual(
    made.map((job) => [
      job['gpsLatitude'],
      values(job['resources'], 'resourceNo'),
      values(job['jobGroups'], 'jobGroupNo'),
      values(job['expectedFaults'], 'expectedFaultNo'),
      values(job['documents'], 'source'),
    ]),
    [[55.4612, ['E-01', 'ENG'], ['60'], ['LEAK'], ['Job']]],
  );
  assert.deepEqual(
    bookings.map((history) => [
      history.status,
      values(history.resources, 'manhour'),
      values(history.responses, 'text'),
      history.documents.length,
    ]),
    [['Final', [1], ['Seal replaced.'], 1]],
  );
  assert.deepEqual(errors, []);
}

/** Whichever way he leaves a half-made job, the user is asked; nothing comes back of one that he gives up. */
async function leaveHalfWay(size: Size): Promise<void> {
  const { page, sandbox, errors } = await app.newDevice(size);
  const question = page
    .getByRole('alertdialog')
    .filter({ hasText: 'Do you want to save Job Before you leave?' });
  const answer = async (name: string) => {
    await question.getByRole('button', { name }).click();
    await question.waitFor({ state: 'detached' });
  };
  const start = async () => {
    await page.locator('job-list-overview').getByRole('button', { name: 'Add' }).click();
    await begin(page, 'The Job is not finalized yet');
  };
  const name = page.getByLabel('Job Name');
  await setUp(page, sandbox);

  await start();
  await name.fill('Half-made');
  await pick(page, 'Expected Faults', 'job-expected-fault-search', 'Leakage');
  const back = () => wayBack(page, 'create-job').click();
  const synchronizeAll = () => button(page, 'Synchronize').click();
  const ways =
    size === 'phone'
      ? [back]
      : [
          () => page.getByText('Deck department').click(),
          () => chooseInMenu(page, 'Components'),
          synchronizeAll,
        ];
  for (const leave of ways) {
    await leave();
    await question.waitFor();
    // Beside the question: he stays, and finds all in place.
    await page.locator('ion-alert > ion-backdrop').click({ position: { x: 5, y: 5 } });
    await question.waitFor({ state: 'detached' });
    assert.equal(await name.inputValue(), 'Half-made');
    await row(page, 'Expected Faults').getByText('1').waitFor();
  }
  if (size !== 'phone') {
    // Who only looks into the menu has not left, and is where he was.
    await button(page, 'Menu').click();
    const menu = page.getByRole('navigation', { name: 'menu' });
    await menu.locator('[aria-current=page]').getByText('Jobs').waitFor();
    await page.mouse.click(1170, 5);
    await page.locator('ion-menu').waitFor({ state: 'hidden' });
  }
  await ways.at(-1)!();
  await answer('No');
  await name.waitFor({ state: 'detached' });
  await page.locator('synchronization-page').waitFor({ state: 'detached' });

  await start();
  assert.equal(await name.inputValue(), '');
  await row(page, 'Expected Faults').getByText('0').waitFor();
  await name.fill('Drips');
  await ways[0]();
  await answer('Yes');
  await page.getByText("Can't save the Job due to missing information.").waitFor();
  await button(page, 'OK').click();
  await scan(page, 'create-job', 'NS-301-01');
  await page.locator('create-job').getByText(PUMP).first().waitFor();
  await ways[0]();
  await answer('Yes');
  await page.getByText('The Job does not have any Resources.').waitFor();
  await button(page, 'Yes').click();
  if (size !== 'phone') await goBack(page, 'job-list');
  await page.locator('ion-segment-button', { hasText: 'Added Jobs' }).click();
  await page.locator('job-thumbnail').getByText('Drips').waitFor();
  await synchronize(page);
  assert.deepEqual(
    sandbox.state.jobs
      .all((job) => job['madeOnDevice'] === true)
      .map((job) => [job.name, job.finished]),
    [['Drips', false]],
  );
  assert.deepEqual(errors, []);
}

async function moveComponent(size: Size): Promise<void> {
  const device = await app.newDevice(size);
  const { context, page, sandbox, errors } = device;
  await setUp(page, sandbox);
  await openPump(device);
  await button(page, 'Move Component').click();
  const search = page.locator('move-component-search', { hasText: 'Choose new Main Component' });
  await search.getByPlaceholder('Search').fill('301.01');
  await search.getByText('Search results: 1').waitFor();
  await search.getByText(PUMP).first().click();

  const move = page.locator('move-component');
  const confirm = move.getByRole('button', { name: 'Move Component' });
  await confirm.click();
  await move.getByText('A component cannot lie beneath itself.').waitFor();
  await picture(device, 'refused-move');
  await scan(page, 'move-component', 'NS-403-01');
  await move.getByText('Fire pump no. 1').first().waitFor();
  await context.setOffline(true);
  await confirm.click();
  await move.getByText('only be moved with a connection').waitFor();
  await context.setOffline(false);
  await confirm.click();
  await page.locator('component-detail').getByText(`Fire pump no. 1/${PUMP}`).waitFor();
  assert.deepEqual(errors, []);
}
