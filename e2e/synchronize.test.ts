/*
 * Drives the app in a browser against a sandbox server and checks what a synchronization shows,
 * sends and brings back. The tests share one running app, started before them and stopped after
 * them, while each asks it for a device with a page and a sandbox. A test changes the sandbox's
 * records or plants a fault, works the pages through the shared steps, and then compares what the
 * page shows or what the sandbox logged. Where a run has to be looked at midway, a chosen request
 * is held back until the test lets it go.
 */
import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import type { Page } from 'playwright-core';
import { RunningApp } from './app.ts';
import { button, connect, goBack, openJob, openMenu, setUp, slide, synchronize } from './steps.ts';

/** What a user reads while a run goes on, and since which version of the installation. */
const LINES: [line: string, since?: string][] = [
  ['Testing Connection'],
  ['Validating Version', '5.15.27'],
  ['Validating KOLVANE installation'],
  ['User Information'],
  ['Retrieving Units'],
  ['Validating Unit selection'],
  ['Authenticating Units'],
  ['Submitting Job Pictures'],
  ['Creating Jobs'],
  ['Submit Components'],
  ['Submitting Job Histories Pictures'],
  ['Sending Jobs'],
  ['Sending Measurements', '5.15.11'],
  ['Sending Counters', '5.15.12'],
  ['Sending Stock adjustments', '5.15.23'],
  ['Sending Stock movements', '5.15.23'],
  ['Retrieving Options'],
  ['Retrieving Users'],
  ['Clearing Ios Data sync', '5.15.32'],
  ['Retrieving Item locations', '5.15.23'],
  ['Retrieving Resources'],
  ['Retrieving Job Groups'],
  ['Retrieving Components'],
  ['Retrieving Job Lists'],
  ['Retrieving Job Templates', '5.15.18'],
  ['Deleting cached MS Documents', '5.15.24'],
  ['Retrieving Map Template', '5.15.25'],
  ['Retrieving Measurements', '5.15.11'],
  ['Retrieving Counter Types', '5.15.12'],
  ['Retrieving Counters', '5.15.12'],
  ['Retrieving Warehouses'],
  ['Retrieving Items'],
];

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

/**
 * Holds requests of the app until they are let go. The route stays: removing one can leave other requests,
 * those that are just beginning, without any answer.
 */
async function hold(page: Page, path: string): Promise<() => void> {
  // The promise runs its callback at once, so `letGo` is already the real resolver when it is
  // returned; the empty function is just a starting value.
  let letGo = () => {};
  const held = new Promise<void>((resolve) => (letGo = resolve));
  // Requests that come after the release pass straight through, because `held` is resolved by
  // then.
  await page.route(path, async (route) => {
    await held;
    await route.continue();
  });
  return letGo;
}

/** The rows that the installation sends, by the kind of record. */
function countRows(page: Page) {
  // Keeps promises rather than finished counts, since the listener itself cannot be awaited; the
  // returned function waits for those collected so far. If a kind is answered twice, the later
  // count replaces the earlier one.
  const answers: Promise<[kind: string, rows: number]>[] = [];
  page.on('response', (response) => {
    // The word before `/search` is the kind, so `/Items/search` gives `Items`; an address without
    // it leaves `kind` undefined and is passed over.
    const [, kind] = /(\w+)\/search/.exec(response.url()) ?? [];
    if (kind && response.request().method() === 'POST') {
      answers.push(response.json().then((rows: unknown[]) => [kind, rows.length]));
    }
  });
  return async () => Object.fromEntries(await Promise.all(answers));
}

describe('synchronizing', { concurrency: 3 }, () => {
  // The versions lie on both sides of the `since` values: 5.15.10 is older than all of them and
  // expects the 19 lines without one, 5.15.22 expects 25, and 5.15.32 expects all 32.
  for (const version of ['5.15.10', '5.15.22', '5.15.26', '5.15.29', '5.15.32']) {
    test(`shows its steps with an installation ${version}`, async () => {
      const { page, sandbox, errors } = await app.newDevice('phone', { version });
      await connect(page, sandbox);
      await page.getByRole('radio', { name: 'Nordlys Star' }).click();
      // Items are the last entry of `LINES`, so holding their request stops the run when the
      // expected lines are on the page. The route has to stand before the run begins.
      const letGo = await hold(page, '**/Items/search*');
      await button(page, 'Synchronize').click();
      await page.getByRole('button', { expanded: false }).click();
      const rows = page.locator('synchronization-page li');
      await rows.filter({ hasText: 'Retrieving Items' }).waitFor();
      const texts = (await rows.allInnerTexts()).map((text) => text.split('\n')[0].trim());
      const known = LINES.map(([line]) => line);
      // Rows with other wording are dropped first, so this compares the order and presence of the
      // known lines. Versions are compared as text, which works while their last part has two
      // digits: `5.15.9` would sort after `5.15.10`. The default `0` sorts before them all.
      assert.deepEqual(
        texts.filter((text) => known.includes(text)),
        LINES.filter(([, since = '0']) => since <= version).map(([line]) => line),
      );
      // "Finalizing synchronization" is to come; job groups and expected faults share a line.
      const steps = texts.length + (version === '5.15.10' ? 1 : 2);
      // The last row is still in progress and does not count as done. With 20 rows on 5.15.10, 19
      // of 21 steps give 90%.
      const percentage = Math.round(((texts.length - 1) / steps) * 100);
      assert.equal(await page.locator('oxa-progress-bar').innerText(), `${percentage}%`);
      letGo();
      await page.getByText('Engine department').waitFor();
      assert.deepEqual(errors, []);
    });
  }

  test('the user can stop when the server answers no more, and nothing is lost', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    // Comes before `setUp`, because timers that started earlier would not follow the fake clock.
    await page.clock.install();
    await setUp(page, sandbox);
    await activate(page, 'Adjust valve clearances');
    await openMenu(page, 'Changes');
    const letGo = await hold(page, '**/JobHistories/appSubmit*');
    const pass = (time: string) => page.clock.fastForward(time);
    const run = page.locator('synchronization-page');
    await button(page, 'Synchronize').click();
    await run.getByText('Sending Jobs').waitFor();
    await pass('00:50');
    // The two jumps enclose the moment of the offer: no button after 50 seconds, but one after 65.
    assert.equal(await button(page, 'Stop').count(), 0);
    await pass('00:15');
    await button(page, 'Stop').click();
    // The offer to stop, which says the same of the work, may still be there.
    await page.getByText('The server did not answer').waitFor();
    await button(page, 'OK').click();
    // The route outlives the stopped run, so without this the next synchronization would hang at
    // the same request.
    letGo();
    await synchronize(page);
    await page.getByText('Everything is synced with KOLVANE').waitFor();
    // Counts over both runs: zero would mean that the change was lost, two that it was sent twice.
    assert.equal(sandbox.requests.to('JobHistories/appSubmit').length, 1);
  });

  test('a second run brings only what is new', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    const [component] = sandbox.state.components.all();
    // The change gives the record a newer tick of the sandbox's clock, which makes it the one
    // component that the next run has to bring.
    sandbox.state.components.change(component.guid, { name: 'Renamed in the office' });
    sandbox.requests.clear();
    // Listens from here on, after `setUp`, so that the rows of the first run are not counted.
    const rows = countRows(page);
    await synchronize(page);
    const { Components, Items, JobGroups, Resources } = await rows();
    // A zero also proves that the kind was asked for: without an answer its count would be
    // undefined and the comparison would fail.
    assert.deepEqual([Components, Items, JobGroups, Resources], [1, 0, 0, 0]);
    assert.deepEqual(
      sandbox.requests.all().filter(({ path }) => path.includes('Submit')),
      [],
    );
  });

  test('the changes list tells what waits, what was sent and what was refused', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    // Locators search anew at each use, so both stay valid while entries move between the lists
    // and the page is left and opened again.
    const pending = page.locator('ion-list', { hasText: 'Unsynced changes' });
    const sent = page.locator('ion-list', { hasText: 'Latest synced changes' });

    await activate(page, 'Adjust valve clearances');
    await openMenu(page, 'Changes');
    await pending.getByText('Adjust valve clearances').waitFor();
    await synchronize(page);
    await sent.getByText('Adjust valve clearances').waitFor();
    await pending.getByText('Everything is synced with KOLVANE').waitFor();

    await goBack(page, 'changes-page');
    await activate(page, 'Overspeed test');
    await openMenu(page, 'Changes');
    sandbox.faults.add({
      action: 'status',
      path: 'JobHistories/appSubmit',
      status: 400,
      // However long it is, all of it can be read, and the way on stays in reach.
      body: {
        errors: [{ text: `${'The job is locked by the office. '.repeat(50)}${'x'.repeat(99)}` }],
      },
    });
    await assert.rejects(synchronize(page), /The job is locked by the office/);
    const reason = page.getByRole('alertdialog').getByText('The job is locked by the office');
    // The 99 letters without a space at the end of the message would widen the dialog if they did
    // not wrap; then the scroll width would exceed the visible width.
    assert.ok(await reason.evaluate((text) => text.scrollWidth <= text.clientWidth));
    await button(page, 'OK').click();
    const refused = pending.locator('ion-item-sliding', { hasText: 'Overspeed test' });
    await refused.getByText('Tap to read why').click();
    await page.locator('change-dialog').getByText('The job is locked by the office.').waitFor();
    await button(page, 'Close').click();
    // A dialog that is still closing could catch the slide that is meant for the row beneath.
    await page.locator('change-dialog').waitFor({ state: 'detached' });
    await slide(page, refused, 'left');
    await button(page, 'Delete').click();
    await pending.getByText('Everything is synced with KOLVANE').waitFor();
  });

  test('what the office may have already is not given up without a question', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    await openMenu(page, 'Counters');
    await page.locator('counters').getByText('601-RH').click();
    const counter = page.locator('counter');
    await counter.getByPlaceholder('Enter value').fill('48240');
    await button(page, 'Save reading').click();
    await counter.getByText('New readings').waitFor();
    await goBack(page, 'counter');
    await openMenu(page, 'Changes');
    // A server error leaves open whether the reading was booked, so deleting it asks first; after
    // the status 400 in the test of the changes list, the same button deletes at once.
    sandbox.faults.add({ action: 'status', status: 500, taken: true, path: 'Counters/appSubmit' });
    await assert.rejects(synchronize(page), /Server error/);
    await button(page, 'OK').click();
    // `No` comes first and must keep the change, since the second round needs it there to open and
    // delete again.
    for (const answer of ['No', 'Yes']) {
      await page.getByText('Tap to read why').click();
      await button(page, 'Delete').click();
      await page.getByRole('alertdialog').getByText('it would count twice').waitFor();
      await button(page, answer).click();
      await page.getByRole('alertdialog').waitFor({ state: 'detached' });
    }
    await page.getByText('Everything is synced with KOLVANE').waitFor();
  });
});

/**
 * Leaves one unsynced change behind. Waiting for the button to finalize shows that the activation
 * went through before the page is left, and the two steps back undo the way in through list and
 * job, so a caller can open the menu next.
 */
async function activate(page: Page, job: string): Promise<void> {
  await openJob(page, 'Engine department', job);
  await button(page, 'Activate Job').click();
  await button(page, 'Finalize Job').waitFor();
  await goBack(page, 'job');
  await goBack(page, 'job-list');
}
