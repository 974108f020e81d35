/*
 * Takes one job on a device from reading up through hours, items and pictures to finalizing, and
 * compares what the sandbox then holds with what was entered. `journey` receives `doJob`, which
 * gets a device and a flag for working with or without a connection. Without one, the connection
 * is cut after set-up and comes back just before the synchronization, so both ways must end in the
 * same registration. The helpers for each page go back to where they began, which the following
 * step relies on.
 */
import assert from 'node:assert/strict';
import { photo } from '../sandbox/data/photo.ts';
import { type Device, picture, type Sandbox } from './app.ts';
import { journey } from './journey.ts';
import {
  button,
  goBack,
  goOffline,
  openJob,
  registerTime,
  scan,
  setUp,
  synchronize,
  takePicture,
} from './steps.ts';

/** Its job group asks for the items that were used. */
const JOB = 'Replace fuel valve nozzles';
/**
 * Serves both as the number under which the earlier history is filed and as part of the button's
 * name, so the two cannot drift apart.
 */
const COMPONENT = '601.11';

journey('a job with all that belongs to it', doJob);

async function doJob(device: Device, online: boolean) {
  const { context, errors, page, sandbox, size } = device;
  rememberEarlierWork(sandbox);
  await setUp(page, sandbox);
  // Cut after set-up, so that the steps offline work with the records it brought to the device.
  if (!online) await goOffline(device);

  await openJob(page, 'Engine department', JOB);
  await readUp(device, online);
  await button(page, 'Activate Job').click();
  await registerTime(page, ['+1 h'], '1 h 0 m');
  await page.getByRole('button', { name: 'Items' }).first().click();
  await registerItems(device);
  await page.getByRole('button', { name: 'Pictures' }).click();
  await takePictures(device);
  await page.getByRole('button', { name: `Component ${COMPONENT}` }).click();
  if (online) await readHistories(device);
  else await page.locator('job-component').getByText('with a connection').waitFor();
  await goBack(page, 'job-component');

  await button(page, 'Finalize Job').click();
  await button(page, 'Finalize').click();
  await page.getByRole('status').getByText('Finalized').waitFor();
  if (size === 'phone') await goBack(page, 'job');
  // Changes nothing for a device that stayed online, so both ways share the line.
  await context.setOffline(false);
  await synchronize(page);

  // The items are the 8 from the store and the 1.5 without a warehouse. Of three pictures the
  // first is left, and its byte length tells it from the screenshot that was deleted.
  assert.deepEqual(await readRegistration(sandbox), {
    status: ['Final'],
    items: [
      ['4-90/31', 'ES', 8],
      ['5-30/02', undefined, 1.5],
    ],
    pictures: [photo.length],
  });
  assert.deepEqual(errors, []);
}

/** Somebody has used items on the component before. */
function rememberEarlierWork({ state }: Sandbox) {
  const [history] = state.jobHistories.all(
    ({ items, status }) => status === 'Final' && items.length > 0,
  );
  // The new guid makes `put` add a second record beside the one copied; with the old guid it would
  // replace it.
  state.jobHistories.put({ ...history, guid: 'earlier', liveComponentNo: COMPONENT });
}

/** How the work is done, what to bring for it and where that lies, and how the component looks inside. */
async function readUp(device: Device, online: boolean) {
  const { page } = device;
  await page.getByRole('button', { name: 'Procedures' }).click();
  const procedures = page.locator('job-procedures');
  await procedures.getByText('Remove cylinder cover').waitFor();
  const document = procedures.getByRole('button', { name: 'D-1021' });
  if (online) {
    // Starts waiting before the click, because a popup that opens sooner would be missed.
    const reader = page.waitForEvent('popup');
    await document.click();
    await (await reader).close();
  } else {
    await procedures.getByText('Device need internet connection').waitFor();
    assert.ok(await document.isDisabled());
  }
  await picture(device, 'procedures');
  await goBack(page, 'job-procedures');

  await page.getByRole('button', { name: 'Items' }).click();
  const items = page.locator('job-items');
  await items.getByText('Fuel valve nozzle', { exact: true }).click();
  await items.getByText('Engine store').waitFor();
  await picture(device, 'expected-items');
  await goBack(page, 'job-items');

  await page.getByRole('button', { name: 'Documents 1' }).click();
  await page.locator('job-documents').getByText('Fuel valve, sectional drawing').waitFor();
  await picture(device, 'documents');
  await goBack(page, 'job-documents');
}

/** Finds one item by its name and another by its label. */
async function registerItems(device: Device) {
  const { page } = device;
  await button(page, 'Register item usage').click();
  const search = page.locator('jobhistory-itemsearch');
  await search.getByPlaceholder('Search').fill('fuel valve nozzle');
  await search.getByText('Search results: 1').waitFor();
  await search.getByRole('button', { name: '4-90/31' }).first().click();
  await picture(device, 'item-search');
  await search.getByLabel('Engine store').first().fill('8');

  await scan(page, 'jobhistory-itemsearch', '5-30/02');
  await search.getByRole('button', { name: '5-30/02' }).click();
  // A quantity that is not from stock has no warehouse, hence the undefined in the expected
  // registration.
  await search.getByLabel('Not from stock').first().fill('1.5');
  await goBack(page, 'jobhistory-itemsearch');
  // 8 from the store and 1.5 from elsewhere make 9.50, so the total proves that both entries were
  // taken.
  await page.locator('jobhistory-itemusage').getByText('9.50').waitFor();
  await picture(device, 'item-usage');
  await goBack(page, 'jobhistory-itemusage');
}

/** Takes three, looks at the second and deletes it there, and deletes the third without a look. */
async function takePictures(device: Device) {
  const { page } = device;
  const gallery = page.locator('picture-gallery').getByRole('button');
  await takePicture(page);
  // A screenshot differs from the other two pictures, so the viewer can be checked for showing the
  // second one.
  await takePicture(page, await page.screenshot({ type: 'jpeg' }));
  await takePicture(page);
  await picture(device, 'job-pictures');
  await gallery.nth(1).click();
  const viewer = page.locator('jobhistory-picture-popover');
  await viewer.getByText('2 / 3').waitFor();
  // The screenshot is recognised by a natural width equal to the window's. Waiting until it lies
  // at the centre keeps the viewer from being captured while it still shows a neighbour or an
  // image that has not loaded.
  await page.waitForFunction(() => {
    const shown = document.elementFromPoint(innerWidth / 2, innerHeight / 2);
    return shown instanceof HTMLImageElement && shown.naturalWidth === innerWidth;
  });
  await picture(device, 'job-picture');
  await button(page, 'Delete').click();
  await viewer.getByText('1 / 2').waitFor();
  await button(page, 'Close').click();
  await viewer.waitFor({ state: 'detached' });

  await button(page, 'Choose').click();
  // The locator counts anew: with the second picture gone, index 1 is the third one taken.
  await gallery.nth(1).click();
  await button(page, 'Delete').click();
  await gallery.nth(1).waitFor({ state: 'detached' });
  await goBack(page, 'jobhistory-picture');
}

/** What was done on the component before. */
async function readHistories(device: Device) {
  const { page } = device;
  await page.locator('job-component').getByRole('button', { name: 'Job histories' }).click();
  await page.locator('jobhistoryview-list').getByText('Finalized').first().click();
  await page.getByRole('button', { name: 'Item usage' }).click();
  await page.locator('jobhistoryview-items').getByText('Total: ').waitFor();
  await picture(device, 'history-items');
  // The items lie three pages deep, so three steps lead back to the component page, which the
  // caller then leaves itself.
  await goBack(page, 'jobhistoryview-items');
  await goBack(page, 'jobhistoryview');
  await goBack(page, 'jobhistoryview-list');
}

/**
 * Reads the sandbox, not the page, and follows the job's `jobHistoryGuid`, which booking sets.
 * Guids are swapped for item numbers, warehouse numbers and byte lengths that a test can spell
 * out, and the items are sorted so that the order of entry does not matter. A job without a
 * history gives three empty lists.
 */
async function readRegistration({ state }: Sandbox) {
  const job = state.jobs.find(({ name }) => name === JOB)!;
  const histories = state.jobHistories.all(({ guid }) => guid === job.jobHistoryGuid);
  // A missing guid turns into a text such as `undefined`, which matches no warehouse, so the
  // result is undefined and not an exception.
  const warehouseNo = (guid: unknown) =>
    state.collection('warehouses').get(String(guid))?.['warehouseNo'];
  return {
    status: histories.map(({ status }) => status),
    items: histories
      .flatMap(({ items }) => items)
      .map(({ itemNo, warehouseGuid, quantity }) => [itemNo, warehouseNo(warehouseGuid), quantity])
      .sort(),
    pictures: histories
      .flatMap(({ documents }) => documents)
      .map((document) => state.files.get(String(document['documentNo']))?.bytes.length),
  };
}
