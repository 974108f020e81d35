import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import initSqlJs from 'sql.js';
import { RunningApp } from './app.ts';
import { DATABASE, overwrite } from './browser-data.ts';
import { button, typeConnection } from './steps.ts';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

test('keeps what was entered over a restart', async () => {
  const { page, sandbox, errors } = await app.newDevice('tablet');
  await button(page, 'Next').click();
  await typeConnection(page, sandbox, { login: 'somebody' });
  await button(page, 'Next').click();
  await page.getByRole('alertdialog').waitFor();

  await page.reload();
  await button(page, 'Next').click();
  await page.locator('input[type=url]:not([readonly])').waitFor();
  assert.equal(await page.getByLabel('Server Address').inputValue(), sandbox.url);
  assert.equal(await page.getByLabel('Login').inputValue(), 'somebody');
  assert.deepEqual(errors, []);
});

test('takes one step in the guide for two hasty taps', async () => {
  const { page } = await app.newDevice('phone');
  const { x, y, width, height } = (await button(page, 'Next').boundingBox())!;
  const next = [x + width * 0.75, y + height / 2] as const;
  // As soon as this nobody has read a new screen.
  await page.waitForTimeout(500);
  await page.touchscreen.tap(...next);
  await page.touchscreen.tap(...next);
  await page.getByLabel('Server Address').waitFor();
  await page.waitForTimeout(1000);
  assert.equal(await page.locator('ion-modal').count(), 1);
});

test('stays in the guide after hasty steps back', async () => {
  const { page } = await app.newDevice('phone');
  await button(page, 'Next').click();
  const previous = await button(page, 'Previous').elementHandle();
  // Both come before the screen is drawn anew.
  await previous!.evaluate((element: HTMLElement) => [element.click(), element.click()]);
  await page.getByRole('heading', { name: 'KOLVANE setup guide' }).waitFor();
});

test('starts although a stored filter is damaged and the device does not answer', async () => {
  const { page } = await app.newDevice('phone');
  await button(page, 'Next').waitFor();
  await page.addInitScript(() => {
    const fail = () => {
      throw new Error('The device does not answer.');
    };
    Object.defineProperty(navigator, 'connection', { get: fail });
    Object.defineProperty(screen, 'orientation', { get: fail });
  });
  await overwrite(page, { store: 'settings', key: 'lastFilter' }, '{"cut off');
  await page.goto(app.url);
  await button(page, 'Next').waitFor();
});

test('tells of a failed upgrade at every start, and starts all the same', async () => {
  const { page } = await app.newDevice('phone');
  await button(page, 'Next').waitFor();
  const engine = await initSqlJs();
  const old = new engine.Database();
  old.run('CREATE TABLE license (licenseId integer PRIMARY KEY)');
  await overwrite(page, DATABASE, old.export());
  const told: string[] = [];
  page.on('dialog', (dialog) => {
    told.push(dialog.message());
    void dialog.accept();
  });
  for (let start = 1; start <= 2; start++) {
    await page.goto(app.url);
    // Above it stands that nothing can be stored.
    await page.locator('quick-guide-component').waitFor();
    assert.equal(told.length, start);
    assert.match(told[start - 1], /^QueryFailedError: .*no such table: component/);
  }
});

test('says so when the database cannot be opened', async () => {
  const { page } = await app.newDevice('phone');
  await button(page, 'Next').waitFor();
  await overwrite(page, DATABASE, new Uint8Array(4096).fill(7));
  await page.goto(app.url);
  const message = page.getByRole('alert');
  await message.getByRole('heading', { name: "The app's database cannot be opened" }).waitFor();
  assert.match(await message.innerText(), /Do not delete the app/);
});

test('lets one page at a time work, and tells when the browser keeps nothing', async () => {
  const { page, context, sandbox } = await app.newDevice('phone');
  await button(page, 'Next').waitFor();
  const second = await context.newPage();
  await second.goto(app.url);
  await second.getByRole('heading', { name: 'The app is open already' }).waitFor();
  await second.close();

  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('No room is left.', 'QuotaExceededError');
    };
  });
  await button(page, 'Next').click();
  await typeConnection(page, sandbox, { login: 'somebody' });
  await button(page, 'Next').click();
  await page.getByText('Free some storage on the device').waitFor();
});
