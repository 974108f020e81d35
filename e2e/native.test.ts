import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Locator, Page } from 'playwright-core';
import { photo } from '../sandbox/data/photo.ts';
import { RunningApp, type Sandbox } from './app.ts';
import { sign, turnPage } from './form-steps.ts';
import type { Shell } from './native/shell.ts';
import {
  button,
  connect,
  followBookings,
  goBack,
  openJob,
  openMenu,
  registerTime,
  setUp,
  synchronize,
  takePicture,
} from './steps.ts';

const JOB = 'Adjust valve clearances';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

/** Two more pieces than the four that there are. */
async function takeInStock(page: Page, sandbox: Sandbox): Promise<void> {
  await openMenu(page, 'Stock');
  for (const place of ['Engine store', 'Cabinet B', 'Drawer B1', 'Purifier friction block']) {
    await page.locator('stock').getByText(place).click();
  }
  const details = page.locator('stock-details');
  await details.getByPlaceholder('Write quantity').fill('2');
  await button(page, 'Save').click();
  await details.getByText('New Stock Value: 6 pcs').waitFor();
  await goBack(page, 'stock-details');
  await synchronize(page);
  const [item] = sandbox.state.items.all(({ itemNo }) => itemNo === '5-10/04');
  assert.equal(item.warehouses[0].stock, 6);
}

/** What the management system says about the open job, on view until the user closes it. */
async function openRules(page: Page, shell: Shell): Promise<void> {
  await page.getByRole('button', { name: 'MS Documents' }).click();
  await Promise.all([
    shell.waitForCall('FileOpener.open'),
    page.locator('job-msdocuments ion-item').click(),
  ]);
}

/** The phone's own place, for the open job. */
async function findPlace(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Coordinates' }).click();
  await page.getByText('Use my location on the Job').click();
  await button(page, 'Yes').click();
  await page.locator('job-coordinates').getByText('57.0488').waitFor();
  await goBack(page, 'job-coordinates');
}

/** All areas that the menu offers to whoever has changed something, on the way to the jobs. */
async function readMenu(page: Page): Promise<string[]> {
  await button(page, 'Menu').click();
  const menu = page.locator('ion-menu');
  // Their count comes a moment later.
  await menu.locator('ion-item', { hasText: /Changes\s*[1-9]/ }).waitFor();
  const areas = await menu.locator('ion-item').allInnerTexts();
  await menu.getByText('Jobs').click();
  await menu.waitFor({ state: 'hidden' });
  return areas;
}

/** A job that was done on the way, with its hour. */
async function reportFinishedJob(page: Page, name: string): Promise<void> {
  await openMenu(page, 'Components');
  await page.locator('move-component-search').getByText('Cargo pump no. 1').first().click();
  await button(page, 'Create Job').click();
  await page.locator('create-job-dialog').getByText('The Job is finalized').click();
  await page.getByLabel('Job Name').fill(name);
  await registerTime(page, ['+1 h'], '1 h 0 m');
  await button(page, 'Create Job').click();
  await button(page, 'Yes').click();
  await goBack(page, 'component-detail');
}

describe('the app installed on a phone', { concurrency: 3 }, () => {
  test('keeps the work when the system loads its page anew or ends its process', async () => {
    const { page, sandbox, shell, errors } = await app.newNativePhone();
    const bookings = followBookings(sandbox, JOB);
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', JOB);
    await button(page, 'Activate Job').click();
    await page.getByRole('button', { name: 'Time used' }).click();
    await button(page, 'Register time').click();
    await button(page, '+1 h').click();
    await button(page, 'OK').click();
    await page.locator('manhour-picker').waitFor({ state: 'detached' });
    await goBack(page, 'jobhistory-resources');
    await page.locator('jobhistory-resources').waitFor({ state: 'detached' });

    await page.getByText('Job Information').waitFor();
    await page.reload();
    await page.getByText('Job Information').waitFor();
    await shell.kill();

    const next = await shell.start();
    await openJob(next, 'Engine department', JOB);
    await button(next, 'Finalize Job').click();
    await button(next, 'Finalize').click();
    await next.getByRole('status').getByText('Finalized').waitFor();
    await goBack(next, 'job');
    await goBack(next, 'job-list');
    await openMenu(next, 'Changes');
    await synchronize(next);
    await next.getByText('Everything is synced with KOLVANE').waitFor();

    const booked = bookings().map(({ status, resources }) => [status, resources[0]?.manhour]);
    assert.deepEqual(booked, [['Final', 1]]);
    assert.deepEqual([errors, shell.unanswered], [[], []]);
  });

  test('goes back with the system’s back button as with its own arrows, and out of the app', async () => {
    const { page, sandbox, shell, errors } = await app.newNativePhone();
    await button(page, 'Next').waitFor();
    await shell.leave();
    shell.called.clear();
    for (const { guid } of sandbox.state.jobs.all()) {
      sandbox.state.jobs.change(guid, { gpsLatitude: 55, gpsLongitude: 8 });
    }
    await setUp(page, sandbox);
    const leaveOneByOne = async (...screens: string[]) => {
      for (const screen of screens) {
        await page.locator(screen).waitFor();
        await shell.back();
        await page.locator(screen).waitFor({ state: 'hidden' });
      }
    };
    await openJob(page, 'Engine department', JOB);
    await button(page, 'Activate Job').click();
    await page.getByRole('button', { name: 'Pictures' }).click();
    await takePicture(page);
    await page.locator('picture-gallery').getByRole('button').click();
    await leaveOneByOne('jobhistory-picture-popover');
    await button(page, 'Choose').click();
    await shell.back();
    await button(page, 'Choose').waitFor();
    await leaveOneByOne('jobhistory-picture');
    await page.getByRole('button', { name: 'Time used' }).click();
    await button(page, 'Register time').click();
    await leaveOneByOne('manhour-picker', 'jobhistory-resources', 'job');
    await button(page, 'Show the list on a map').click();
    await leaveOneByOne('show-jobs-on-map', 'job-list');
    await page.locator('job-list-overview').getByRole('button', { name: 'Add' }).click();
    await leaveOneByOne('create-job-dialog');
    await page.locator('job-list-overview').waitFor();
    assert.equal(shell.called.has('App.minimizeApp'), false);
    await shell.leave();
    await page.locator('job-list-overview').waitFor();
    assert.deepEqual(errors, []);
  });

  test('brings a picture to its job when the system ends the app behind the camera', async () => {
    const { page, sandbox, shell } = await app.newNativePhone();
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', JOB);
    await button(page, 'Activate Job').click();
    await page.getByRole('button', { name: 'Pictures' }).click();
    shell.outside.isCameraOpen = true;
    await Promise.all([shell.waitForCall('Camera.getPhoto'), button(page, 'Take Picture').click()]);
    await shell.kill();

    shell.outside.isCameraOpen = false;
    const next = await shell.start();
    await next.getByText('The picture that you took last has been added').waitFor();
    await openJob(next, 'Engine department', JOB);
    await next.getByRole('button', { name: '1 Pictures' }).waitFor();
  });

  for (const platform of ['android', 'ios'] as const) {
    test(`finds the work and the documents of an earlier release on ${platform}`, async () => {
      const name = 'Weekly start of the emergency generator';
      const { page, sandbox, shell, errors } = await app.newNativePhone({}, platform);
      const bookings = followBookings(sandbox, name);
      await setUp(page, sandbox);
      await openJob(page, 'Engine department', name);
      await button(page, 'Activate Job').click();
      await registerTime(page, ['+1 h'], '1 h 0 m');
      await goBack(page, 'job');
      await goBack(page, 'job-list');
      const areas = await readMenu(page);
      await openJob(page, 'Engine department', name);
      await openRules(page, shell);
      await shell.update('UPDATE jobHistoryResource SET manhour = 2');

      shell.refusesStorage = true;
      shell.failing.add('CapacitorSQLite.moveDatabasesAndAddSuffix');
      await (await shell.start()).getByText('database cannot be opened').waitFor();
      await shell.kill();
      shell.failing.clear();

      shell.network = { connected: false, connectionType: 'none' };
      const next = await shell.start();
      assert.deepEqual(await readMenu(next), areas);
      shell.refusesStorage = false;
      await openJob(next, 'Engine department', name);
      await openRules(next, shell);
      shell.outside.closeViewer();
      await goBack(next, 'job-msdocuments');
      await goBack(next, 'job');
      await goBack(next, 'job-list');
      await reportFinishedJob(next, 'Tighten the handrail');
      await shell.changeNetwork({ connected: true, connectionType: 'wifi' });
      await synchronize(next);
      // Runs switch how the database checks what is stored.
      await reportFinishedJob(next, 'Paint the handrail');
      await synchronize(next);
      const made = sandbox.state.jobs.all((job) => job.name?.endsWith('the handrail'));
      const hours = sandbox.state.jobHistories.all(({ jobGuid }) =>
        made.some(({ guid }) => guid === jobGuid),
      );
      assert.deepEqual(
        [made.length, ...[...bookings(), ...hours].map(({ resources }) => resources[0]?.manhour)],
        [2, 2, 1, 1],
      );
      assert.deepEqual([errors, shell.unanswered], [[], []]);
    });
  }

  test('stores where an iPhone is, which takes a while, and a picture of its library', async () => {
    const { page, sandbox, shell, errors } = await app.newNativePhone({}, 'ios');
    const bookings = followBookings(sandbox, JOB);
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', JOB);
    await findPlace(page);
    await button(page, 'Activate Job').click();
    await page.getByRole('button', { name: 'Pictures' }).click();
    await button(page, 'Choose from Gallery').click();
    await page.locator('picture-gallery').getByRole('button').waitFor();
    await goBack(page, 'jobhistory-picture');
    await goBack(page, 'job');
    await goBack(page, 'job-list');
    await synchronize(page);
    const [{ documentNo }] = bookings()[0].documents;
    assert.deepEqual(sandbox.state.files.get(String(documentNo))?.bytes.length, photo.length);
    assert.deepEqual([errors, shell.unanswered], [[], []]);
  });

  test('connects an iPhone that asks first, and sends stock, which the server answers with nothing', async () => {
    const { page, sandbox, shell, errors } = await app.newNativePhone({}, 'ios');
    shell.networkPermission = 'refused';
    await connect(page, sandbox);
    const hint = page.getByRole('alertdialog');
    await hint.getByText('whether this app may use the local network').waitFor();
    await hint.getByRole('button').click();
    shell.networkPermission = 'unasked';
    await page.reload();
    await setUp(page, sandbox);
    await takeInStock(page, sandbox);
    assert.deepEqual([errors, shell.unanswered], [[], []]);
  });

  test('takes a picture and a signature into a form, and prints it', async () => {
    const { page, sandbox, shell, errors } = await app.newNativePhone();
    await setUp(page, sandbox);
    await openMenu(page, 'Forms');
    await page.locator('form-category-list').getByRole('button', { name: 'Add' }).click();
    await page.getByText('Permits').click();
    await page.getByText('Hot-work permit').click();
    await turnPage(page);
    await page.getByRole('button', { name: 'Pictures of the place' }).click();
    await button(page, 'Take Picture').click();
    await page.locator('photos-page img').waitFor();
    await goBack(page, 'photos-page');
    await turnPage(page);
    await sign(page, 'Responsible for the work');

    await page.locator('page-form-wizard').getByRole('button', { name: 'Actions' }).click();
    await Promise.all([shell.waitForCall('Printer.printBase64'), button(page, 'Print').click()]);
    assert.match(String(shell.outside.printed), /^%PDF/);
    const sizes = [...sandbox.state.files.values()].map(({ bytes }) => bytes.length);
    assert.ok(sizes.includes(photo.length), 'The picture has not arrived.');
    assert.deepEqual([errors, shell.unanswered], [[], []]);
  });

  test('writes down stock and its own place, and hands a document to the phone’s own viewer', async () => {
    const { page, sandbox, shell, errors } = await app.newNativePhone();
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', 'Replace fuel valve nozzles');
    await page.getByRole('button', { name: 'Documents 1' }).click();
    await Promise.all([
      shell.waitForCall('FileOpener.open'),
      page.getByText('Fuel valve, sectional drawing').click(),
    ]);
    const [[type, content]] = shell.outside.viewed;
    assert.deepEqual([type, String(content.subarray(0, 4))], ['application/pdf', '%PDF']);
    await goBack(page, 'job-documents');
    await findPlace(page);
    await goBack(page, 'job');
    await goBack(page, 'job-list');

    await takeInStock(page, sandbox);
    assert.deepEqual([errors, shell.unanswered], [[], []]);
  });

  test('synchronizes in a network without internet, as on a ship', async () => {
    const { page, sandbox, shell } = await app.newNativePhone();
    await shell.changeNetwork({ connected: false, connectionType: 'wifi' });
    await setUp(page, sandbox);
  });

  test('says of each entry that a full device does not keep it, and keeps it later', async () => {
    const { page, sandbox, shell, errors } = await app.newNativePhone();
    const bookings = followBookings(sandbox, JOB);
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', JOB);
    await button(page, 'Activate Job').click();
    const enter = async (box: Locator, value: string) => {
      shell.hasRoom = false;
      await box.fill(value);
      await page.getByRole('alertdialog').getByText('Free some storage on the device').waitFor();
      shell.hasRoom = true;
      await button(page, 'OK').click();
      await page.getByRole('alertdialog').waitFor({ state: 'detached' });
      await box.fill(`${value}0`);
    };
    await page.getByRole('button', { name: 'Remarks' }).click();
    await enter(page.getByPlaceholder('Type your remark'), 'Clearance: 0.5');
    await goBack(page, 'jobhistory-remarks');

    const enterAmount = async (screen: string, amount: string) => {
      const item = page.locator(`${screen} jobhistory-itemusage-thumbnail`, { hasText: 'Lithium' });
      await item.getByRole('button').first().click();
      await enter(item.getByLabel('Engine store'), amount);
      await goBack(page, screen);
    };
    await page.getByRole('button', { name: 'Items' }).first().click();
    await button(page, 'Register item usage').click();
    await page.getByPlaceholder('Search').fill('Lithium');
    await enterAmount('jobhistory-itemsearch', '1');
    await enterAmount('jobhistory-itemusage', '2');
    await goBack(page, 'job');
    await goBack(page, 'job-list');
    await synchronize(page);
    const [{ responses, items }] = bookings();
    assert.deepEqual([responses[0].text, items[0].quantity], ['Clearance: 0.50', 20]);
    assert.deepEqual(errors, []);
  });

  test('says so when the device’s web view is too old', async () => {
    const { page, shell } = await app.newNativePhone();
    await page.addInitScript(() => Reflect.deleteProperty(Promise, 'withResolvers'));
    shell.called.clear();
    await page.reload();
    await page.getByText('Update "Android System WebView"').waitFor();
    assert.ok(shell.called.has('SplashScreen.hide'));
  });
});
