import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import type { Locator } from 'playwright-core';
import { RunningApp } from './app.ts';
import { button, goBack, openJob, openMenu, setUp } from './steps.ts';

let app: RunningApp;
before(async () => void (app = await RunningApp.start()));
after(() => app.stop());

test('a list on a phone is where a job was opened, with that marked, and begins anew at its top', async () => {
  const { page, sandbox } = await app.newDevice('phone');
  await setUp(page, sandbox);
  const rows = page.locator('job-list job-thumbnail');
  const list = page.locator('job-list .scroller');
  const openList = async () => {
    await page.locator('job-list-overview').getByText('Engine department').click();
    await rows.first().waitFor();
  };
  await openList();
  await list.evaluate((element) => element.scrollTo(0, 1800));
  const row = rows.filter({ hasText: 'Adjust valve clearances' });
  await row.click();
  await page.getByText('Job Information').waitFor();
  await goBack(page, 'job');
  await row.and(page.locator(':has(.selected)')).waitFor();

  const search = page.locator('job-list').getByPlaceholder('Search');
  await search.fill('valve clearances');
  await page.getByText('Results: 1').waitFor();
  await row.click();
  await goBack(page, 'job');
  await page.getByText('Results: 27').waitFor();
  assert.equal(await search.inputValue(), '');

  await goBack(page, 'job-list');
  await openList();
  assert.equal(await list.evaluate((element) => element.scrollTop), 0);
});

test('the search box has the cursor when its screen has opened, also after an early tap in the menu', async () => {
  const { page, sandbox } = await app.newDevice('phone');
  await setUp(page, sandbox);
  await page.goto(`${app.url}/?ionic:animated=true`);
  await page.locator('job-list-overview oxa-searchbar input:focus').waitFor();
  for (const area of ['Components', 'Jobs']) {
    await button(page, 'Menu').click();
    // The menu is still moving in, but nobody taps what has not begun to show.
    await page.locator('ion-menu.show-menu').getByText(area).dispatchEvent('click');
    await page.locator('ion-menu').waitFor({ state: 'hidden' });
    await page.locator('oxa-searchbar input:focus').waitFor();
  }
});

test('above the keyboard of a small phone stand the planned items, and the field with the cursor', async () => {
  const { page, sandbox } = await app.newDevice('small phone');
  const { width, height } = page.viewportSize()!;
  const comesIntoView = async (element: Locator) =>
    page.waitForFunction(
      (each) => each!.getBoundingClientRect().bottom <= innerHeight,
      await element.elementHandle(),
    );
  await setUp(page, sandbox);
  await openJob(page, 'Engine department', 'Change lubricating oil and filters');
  await button(page, 'Activate Job').click();
  await page.getByRole('button', { name: 'Items' }).first().click();
  await button(page, 'Register item usage').click();
  const second = page.locator('jobhistory-itemsearch jobhistory-itemusage-thumbnail').nth(1);
  await second.waitFor();
  await page.setViewportSize({ width, height: 330 });
  await comesIntoView(second.locator('oxa-chip'));

  await page.setViewportSize({ width, height });
  await second.getByRole('button').first().click();
  const amount = second.getByLabel('Not from stock');
  await amount.click();
  await page.setViewportSize({ width, height: 330 });
  await comesIntoView(amount);
});

test('large text breaks no word and cuts no amount', async () => {
  const { page, sandbox } = await app.newDevice('phone');
  const isWhole = async (text: Locator) => {
    await text.waitFor();
    assert.ok(
      await text.evaluate((element) => {
        const longest = element.cloneNode() as HTMLElement;
        longest.style.cssText = 'position: absolute; width: min-content; overflow-wrap: normal';
        longest.textContent = element.textContent;
        element.after(longest);
        const needed = longest.offsetWidth;
        longest.remove();
        return needed <= (element as HTMLElement).offsetWidth;
      }),
      `Not whole: ${await text.innerText()}`,
    );
  };
  await setUp(page, sandbox);
  await page.addStyleTag({ content: ':root { --base-font-size: 200% !important }' });
  await openJob(page, 'Engine department', 'Replace fuel valve nozzles');
  await button(page, 'Activate Job').click();
  await page.getByRole('button', { name: 'Items' }).first().click();
  await button(page, 'Register item usage').click();
  await page.getByRole('button', { name: '4-90/31' }).click();
  await isWhole(page.locator('jobhistory-itemsearch').getByText('Not from stock'));
  await goBack(page, 'jobhistory-itemsearch');
  await goBack(page, 'jobhistory-itemusage');
  await goBack(page, 'job');
  await goBack(page, 'job-list');
  await openMenu(page, 'Counters');
  await page.locator('counters').getByText('601-RH').click();
  await isWhole(page.locator('oxa-readings h3').first());
});
