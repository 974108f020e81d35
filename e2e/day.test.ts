import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { type Device, type NativePhone, RunningApp, type Sandbox } from './app.ts';
import { choose, fillOutPermit, submit } from './form-steps.ts';
import {
  button,
  followBookings,
  goBack,
  goOffline,
  openJob,
  openMenu,
  registerTime,
  setUp,
  synchronize,
  takePicture,
  wayBack,
} from './steps.ts';

const JOB = 'Inspect ballast tank 3 port';
const LEAK = 'Leak at the flange';
const PUMP = 'Cargo pump no. 1';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

/** All that an engineer does from morning to evening, most of it without a network. */
describe('a day on board', { concurrency: 5 }, () => {
  for (const size of ['tablet', 'iPad', 'phone', 'iPhone'] as const) {
    test(`with the ${size}`, async () => {
      const device = await app.newDevice(size);
      await work(device, {
        lose: () => goOffline(device),
        find: () => device.context.setOffline(false),
      });
    });
  }

  test('with the app installed on a phone', async () => {
    const device = await app.newNativePhone();
    await work(device, {
      lose: () => device.shell.changeNetwork({ connected: false, connectionType: 'none' }),
      find: () => device.shell.changeNetwork({ connected: true, connectionType: 'wifi' }),
    });
  });
});

interface Network {
  lose(): Promise<void>;
  find(): Promise<void>;
}

async function work(device: Device | NativePhone, network: Network): Promise<void> {
  const { page, sandbox, errors } = device;
  const bookings = followBookings(sandbox, JOB);
  const formsBefore = sandbox.state.forms.size;
  askForForms(sandbox);
  await setUp(page, sandbox);

  await network.lose();
  await readCounter(device);
  await doJob(device);
  await reportLeak(device);
  await countStock(device);
  await network.find();
  await movePump(device);
  await openMenu(page, 'Changes');
  await synchronize(page);
  await page.getByText('Everything is synced with KOLVANE').waitFor();

  assert.deepEqual(
    bookings().map(({ status, resources, items, documents }) => ({
      status,
      hours: resources.map(({ manhour }) => manhour),
      items: items.map(({ itemNo, quantity }) => [itemNo, quantity]).sort(),
      pictures: documents.length,
    })),
    [
      {
        status: 'Final',
        hours: [1],
        items: [
          ['4-90/31', 8],
          ['5-30/02', 1],
        ],
        pictures: 1,
      },
    ],
  );
  assert.deepEqual(booked(sandbox), { readings: [48240.5], stocktakes: [5.5], leaks: 1 });
  assert.equal(sandbox.state.forms.size - formsBefore, 2);
  assert.deepEqual(errors, []);

  const colleague = await app.newDevice('phone', sandbox);
  await setUp(colleague.page, sandbox);
  await openMenu(colleague.page, 'Components');
  await findPump(colleague.page);
  await colleague.page.locator('component-detail').getByText(`Fire pump no. 1/${PUMP}`).waitFor();
  await leave(colleague, 'component-detail');
  await openMenu(colleague.page, 'Counters');
  await colleague.page.getByText('48,240.50').waitFor();
  assert.deepEqual(colleague.errors, []);
}

/** An inspection record before the work, and a signed paper after it that nobody has to approve. */
function askForForms({ state }: Sandbox) {
  const job = state.jobs.find(({ name }) => name === JOB)!;
  const links = job['jobFormTemplates'] as { activation: boolean }[];
  const jobFormTemplates = links.map((link) => ({
    ...link,
    activation: !link.activation,
    completion: link.activation,
  }));
  state.jobs.change(job.guid, { jobFormTemplates });
  for (const template of state.formTemplates) template['requiresApproval'] = false;
}

/** On a tablet the menu is at hand beside each screen. */
async function leave({ page, size }: Device, screen: string) {
  if (/phone/i.test(size)) await goBack(page, screen);
}

async function readCounter(device: Device) {
  const { page } = device;
  await openMenu(page, 'Counters');
  await page.locator('counters').getByPlaceholder('Search').fill('601-RH');
  await page.locator('counters').getByText('Main engine', { exact: true }).click();
  await page.locator('counter').getByPlaceholder('Enter value').fill('48240,5');
  await button(page, 'Save reading').click();
  await page.locator('counter').getByText('48,240.50 h').first().waitFor();
  await leave(device, 'counter');
}

async function doJob(device: Device | NativePhone) {
  const { page } = device;
  await openMenu(page, 'Jobs');
  await openJob(page, 'Deck department', JOB);
  await page.getByRole('button', { name: 'Fill out Forms' }).click();
  await choose(page, 'Free of leaks?', 'Yes');
  await submit(page);
  await button(page, 'Activate Job').click();
  await registerTime(page, ['+1 h'], '1 h 0 m');

  await page.getByRole('button', { name: 'Items' }).first().click();
  await button(page, 'Register item usage').click();
  await registerItem(page, '4-90/31', 'Engine store', '8');
  await registerItem(page, '5-30/02', 'Not from stock', '1');
  await goBack(page, 'jobhistory-itemsearch');
  await goBack(page, 'jobhistory-itemusage');

  await button(page, 'Pictures').click();
  await takePicture(page);
  await goBack(page, 'jobhistory-picture');

  await fillOutPermit(page);
  await button(page, 'Finalize Job').click();
  await button(page, 'Finalize').click();
  await page.getByRole('status').getByText('Finalized').waitFor();
  await leave(device, 'job');
  await goBack(page, 'job-list');
}

async function registerItem(page: Page, itemNo: string, place: string, quantity: string) {
  const search = page.locator('jobhistory-itemsearch');
  await search.getByPlaceholder('Search').fill(itemNo);
  await search.getByText('Search results: 1').waitFor();
  await search.getByRole('button', { name: itemNo }).first().click();
  await search.getByLabel(place).first().fill(quantity);
}

async function chooseComponent(search: Locator, componentNo: string) {
  await search.getByPlaceholder('Search').fill(componentNo);
  // Before, the row may still leave from under the pointer.
  await search.getByText('Search results: 1').waitFor();
  await search.getByText(componentNo).first().click();
}

async function findPump(page: Page) {
  await chooseComponent(page.locator('move-component-search'), '301.01');
  await page.locator('component-detail').getByText('Job histories').waitFor();
}

async function reportLeak(device: Device) {
  const { page } = device;
  await openMenu(page, 'Components');
  await findPump(page);
  await button(page, 'Create Job').click();
  await page.locator('create-job-dialog').getByText('The Job is not finalized yet').click();
  await page.getByLabel('Job Name').fill(LEAK);
  await button(page, 'Create Job').click();
  await page.getByText('The Job does not have any Resources.').waitFor();
  await button(page, 'Yes').click();
  await page.locator('component-detail').getByText('Job histories').waitFor();
  await leave(device, 'component-detail');
}

async function countStock(device: Device) {
  const { page } = device;
  await openMenu(page, 'Stock');
  const places = ['Engine store', 'Cabinet B', 'Drawer B1'];
  for (const place of [...places, 'Purifier friction block']) {
    await page.locator('stock').getByText(place).click();
  }
  const details = page.locator('stock-details');
  await details.locator('ion-segment-button', { hasText: 'Stocktake' }).click();
  await details.getByPlaceholder('Write quantity').fill('5,5');
  await details.getByRole('button', { name: 'Save' }).click();
  await details.getByText('New Stock Value: 5.5 pcs').waitFor();
  await leave(device, 'stock-details');
  for (const place of places.reverse()) {
    await page.locator('stock').getByText(place).first().waitFor();
    await wayBack(page, 'stock').click();
  }
}

async function movePump(device: Device) {
  const { page } = device;
  await openMenu(page, 'Components');
  await findPump(page);
  await button(page, 'Move Component').click();
  const search = page.locator('move-component-search', { hasText: 'Choose new Main Component' });
  await chooseComponent(search, '403.01');
  await page.locator('move-component').getByRole('button', { name: 'Move Component' }).click();
  await page.locator('component-detail').getByText(`Fire pump no. 1/${PUMP}`).waitFor();
  await leave(device, 'component-detail');
}

function booked({ state }: Sandbox) {
  return {
    readings: state
      .collection('counterReadings')
      .all()
      .map(({ value }) => value),
    stocktakes: state
      .collection('stockAdjustments')
      .all()
      .map(({ quantity }) => quantity),
    leaks: state.jobs.all(({ name }) => name === LEAK).length,
  };
}
