import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Page } from 'playwright-core';
import { RunningApp, type Sandbox } from './app.ts';
import {
  button,
  goOffline,
  openJob,
  openMenu,
  screenIsComplete,
  setUp,
  synchronize,
} from './steps.ts';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

async function logOut(page: Page): Promise<void> {
  await button(page, 'Menu').click();
  await page.locator('ion-menu').getByText('Log out').click();
  await button(page, 'Yes').click();
  await page.locator('switch-user').locator('input:not([readonly])').first().waitFor();
}

/** The device of the ship is taken over by somebody who does not work there. */
async function takeOver(page: Page, { state }: Sandbox, unitNos: string[]): Promise<void> {
  const [, colleague] = state.accounts;
  colleague.unitNos = unitNos;
  await logOut(page);
  const dialog = page.locator('switch-user');
  await dialog.getByLabel('Login').fill(colleague.login);
  await dialog.getByLabel('Password').fill(colleague.password);
  await dialog.getByRole('button', { name: 'Synchronize' }).click();
}

test('nobody takes over a device while work of another user waits there, which he is shown', async () => {
  const { page, sandbox } = await app.newDevice('phone');
  await setUp(page, sandbox);
  await openJob(page, 'Engine department', '1003');
  await button(page, 'Activate Job').click();
  await button(page, 'Finalize Job').waitFor();
  sandbox.faults.add({ action: 'status', status: 400, path: 'JobHistories/appSubmit' });
  await button(page, 'Back').click();
  await button(page, 'Back').last().click();
  await screenIsComplete(page);
  await button(page, 'Menu').click();
  await page.locator('ion-menu').getByText('Log out').click();
  await button(page, 'Yes').click();
  await button(page, 'OK').click();
  await page.getByText('Not sent. Tap to read why.').waitFor();
  assert.equal(await page.locator('switch-user').count(), 0);
  await synchronize(page);
  await page.getByText('Everything is synced').waitFor();
});

test('a device goes on to the next one when a user with unsent work has left for good', async () => {
  const { page, sandbox } = await app.newDevice('phone');
  await setUp(page, sandbox);
  await openJob(page, 'Engine department', '1003');
  await button(page, 'Activate Job').click();
  await button(page, 'Finalize Job').waitFor();
  await button(page, 'Back').click();
  await button(page, 'Back').last().click();
  sandbox.state.accounts.shift();
  await assert.rejects(synchronize(page), /Wrong user name or password/);
  await button(page, 'OK').click();
  await openMenu(page, 'Changes');
  await page.getByText('Not sent. Tap to read why.').click();
  await button(page, 'Delete').click();
  await page.getByText('enter the right one in the Configuration Guide').waitFor();
  await button(page, 'Yes').click();
  await page.getByText('Everything is synced').waitFor();
  await button(page, 'Back').click();
  await screenIsComplete(page);
  await logOut(page);
});

describe('a colleague from another unit', { concurrency: 2 }, () => {
  test('works on his only one as soon as he has logged in, for which he needs a network', async () => {
    const device = await app.newDevice('phone');
    const { context, page, sandbox } = device;
    await setUp(page, sandbox);
    await goOffline(device);
    await button(page, 'Menu').click();
    await page.locator('ion-menu').getByText('Log out').click();
    await page.getByText('can only log in again once the server can be reached').waitFor();
    await button(page, 'No').click();
    await page.mouse.click(385, 5);
    await page.locator('ion-menu').waitFor({ state: 'hidden' });
    await context.setOffline(false);
    const search = page.locator('job-list-overview').getByPlaceholder('Search');
    await search.fill('1001');
    await page.locator('job-list-overview job-thumbnail').first().waitFor();
    await takeOver(page, sandbox, ['P-12']);
    await page.locator('switch-user').waitFor({ state: 'detached' });
    assert.equal(await search.inputValue(), '');
    await page.locator('job-list-overview').getByText('Legal inspections').waitFor();
    await button(page, 'Menu').click();
    await page.locator('ion-menu').getByText('Esbjerg Heat and Power').waitFor();
  });

  test('is asked which of several he works on', async () => {
    const { page, sandbox } = await app.newDevice('tablet');
    const [ship] = sandbox.state.units.all();
    const yard = { ...ship, guid: 'yard', unitGuid: 'yard', unitNo: 'Y-1', name: 'Odense Yard' };
    sandbox.state.units.putAll([yard]);
    await setUp(page, sandbox);
    await openMenu(page, 'Stock');
    await takeOver(page, sandbox, ['P-12', 'Y-1']);
    await button(page, 'OK').click();
    await page.getByRole('radio', { name: 'Esbjerg Heat and Power' }).click();
    const guide = page.locator('quick-guide-component');
    await guide.getByRole('button', { name: 'Synchronize', exact: true }).click();
    await page.locator('switch-user').waitFor({ state: 'detached' });
    // He has no right to the area that was open.
    const jobLists = page.locator('job-list-overview:not(.ion-page-hidden)');
    await jobLists.waitFor();
    await page.goBack();
    await page.waitForURL(/JobLists/);
    await jobLists.waitFor();
    await button(page, 'Menu').click();
    await page.locator('ion-menu').getByText('Esbjerg Heat and Power').waitFor();
  });

  test('finds the guide, and no job, at the address of one after a log-out', async () => {
    const { page, sandbox } = await app.newDevice('tablet');
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', '1003');
    const address = page.url();
    await button(page, 'Back').last().click();
    await screenIsComplete(page);
    await logOut(page);
    await page.goto(address);
    await page.locator('quick-guide-component').waitFor();
    await page.locator('job').waitFor({ state: 'detached' });
  });
});
