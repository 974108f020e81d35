import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import { everySize, RunningApp, type Sandbox } from './app.ts';
import { readBrowserData } from './browser-data.ts';
import { button, connect, openJob, setUp, synchronize, typeConnection } from './steps.ts';

const PASSWORD = 'Anker-3391-kurs';
const SHIP = 'M/T 07';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

/** Every token that the installation hands out. */
function collectTokens({ state: { sessions } }: Sandbox): string[] {
  const tokens: string[] = [];
  const open = sessions.open.bind(sessions);
  sessions.open = (...whom) => {
    const session = open(...whom);
    tokens.push(session.token);
    return session;
  };
  return tokens;
}

describe('connecting', { concurrency: 3 }, () => {
  for (const size of everySize) {
    test(`from the guide to the first list on a ${size}`, async () => {
      const { page, sandbox, console, errors } = await app.newDevice(size);
      sandbox.state.accounts[0].password = PASSWORD;
      const tokens = collectTokens(sandbox);

      await connect(page, sandbox, { password: 'wrong-password' });
      const alert = page.getByRole('alertdialog');
      await alert.getByText('Wrong user name or password').waitFor();
      await alert.getByRole('button', { name: 'OK' }).click();

      const before = await readBrowserData(page);
      assert.deepEqual([before.count('user'), before.count('unit')], [0, 0]);
      assert.equal(before.text.includes('wrong-password'), false);
      await page.goto(app.url);

      await button(page, 'Next').click();
      await typeConnection(page, sandbox, { password: PASSWORD });
      await button(page, 'Next').click();
      await page.getByRole('radio', { name: 'Nordlys Star' }).click();
      sandbox.requests.clear();
      await button(page, 'Synchronize').click();
      await page.getByText('Engine department').waitFor();
      await page.getByRole('dialog').first().waitFor({ state: 'detached' });

      const requests = sandbox.requests.all();
      const firstDownload = requests.findIndex(({ path }) => path === 'Options');
      const logIns = requests.slice(0, firstDownload).filter(({ path }) => path === 'Auth');
      assert.deepEqual(
        logIns
          .filter(({ method }) => method === 'POST')
          .map(({ body }) => (body as { unitNo?: string }).unitNo)
          .sort(),
        [SHIP, 'P-12', undefined],
      );
      for (const { path, unitNo, status, headers } of requests) {
        const ofUnit = /^(Options$|(Users|Components|Items|Jobs)\/(search|appRequest$))/.test(path);
        const ofUser = /^(License|Auth|Units|Users\/E-01)/.test(path);
        if (ofUnit || ofUser) assert.equal(unitNo, ofUnit ? SHIP : undefined, path);
        assert.ok(status === 200 || status === undefined, `${path}: ${status}`);
        assert.equal(headers.contentType, 'application/json');
        assert.match(headers.clientId ?? '', /^[0-9a-f-]{36}$/);
        assert.equal(JSON.parse(headers.customHeader ?? '{}').clientID, headers.clientId);
      }

      await page.reload();
      await page.getByText('Engine department').waitFor();
      assert.equal(await page.getByRole('dialog').count(), 0);

      const { text } = await readBrowserData(page);
      assert.ok(tokens.length > 3);
      for (const secret of [PASSWORD, ...tokens]) {
        assert.equal(text.includes(secret), false, 'A secret stands in the browser.');
        assert.equal(console.join('\n').includes(secret), false, 'A secret stands in the console.');
      }
      assert.deepEqual(errors, []);
    });
  }

  test('a wrong password goes out once for each start and each run', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await page.clock.install();
    await setUp(page, sandbox);
    sandbox.state.accounts[0].password = PASSWORD;
    const countIn = async (act: () => Promise<unknown>) => {
      sandbox.requests.clear();
      await act();
      for (let minutes = 0; minutes < 60; minutes += 5) {
        await page.clock.runFor('05:00');
        // With the next leap of the clock, the app gives up whatever is still on its way.
        do await page.waitForTimeout(100);
        while (sandbox.requests.all().some(({ status }) => status === undefined));
      }
      return sandbox.requests.to('Auth', 'POST').length;
    };
    const poll = async () => undefined;
    assert.equal(await countIn(poll), 1);
    const run = () => assert.rejects(synchronize(page), /Wrong user name or password/);
    assert.equal(await countIn(run), 1);
    await button(page, 'OK').click();
    sandbox.state.sessions.closeAll();
    const start = async () => {
      await page.reload();
      // The screen asks the server, too.
      await openJob(page, 'Engine department', '1003');
      await page.getByText('Job histories').waitFor();
    };
    assert.equal(await countIn(start), 1);
  });

  test('a test of the connection shows its result until somebody has read it', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    await button(page, 'Menu').click();
    await page.locator('ion-menu').getByText('Settings').click();
    await page.locator('page-settings').getByText('Test Connection').click();
    await page.locator('form').getByRole('button', { name: 'Test Connection' }).click();
    const dialog = page.locator('synchronization-page');
    await dialog.getByText('The connection works').waitFor();
    await page.waitForTimeout(500);
    await dialog.getByRole('button', { name: 'OK' }).click();
    await dialog.waitFor({ state: 'detached' });
  });
});
