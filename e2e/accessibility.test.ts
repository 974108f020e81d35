import assert from 'node:assert/strict';
import { readFileSync } from 'node:fs';
import { after, before, describe, test } from 'node:test';
import type * as Axe from 'axe-core';
import type { Page } from 'playwright-core';
import { everySize, RunningApp } from './app.ts';
import { everyScreen, isOpen, openScreen } from './every-screen.ts';
import { createForm } from './form-steps.ts';
import { button, goBack, openJob, openMenu, setUp } from './steps.ts';

const axeSource = readFileSync('node_modules/axe-core/axe.min.js', 'utf8');

let app: RunningApp;
before(async () => void (app = await RunningApp.start()));
after(() => app.stop());

describe('screen readers, keyboards and gloves', { concurrency: 2 }, () => {
  // Each screen is looked at once, on one device or the other.
  for (const [turn, size] of everySize.entries()) {
    test(`find their way on every other screen, on a ${size}`, async () => {
      const device = await app.newDevice(size);
      await setUp(device.page, device.sandbox);
      await device.page.evaluate(axeSource);
      const obstacles: string[] = [];
      const screens = [...(await everyScreen(device))];
      for (const [path, address] of screens.filter((_, index) => index % 2 === turn)) {
        await openScreen(device.page, address);
        obstacles.push(...(await findObstacles(device.page, path)));
        // Ionic names it first.
        const unnamed = device.page.locator('[aria-label=reset]').first();
        await unnamed
          .waitFor({ state: 'detached', timeout: 5000 })
          .catch(() => obstacles.push(`${path}: a button has no name in the user's language`));
        obstacles.push(...(await findSmallTargets(device.page)).map((name) => `${path}: ${name}`));
        if (!isOpen(device.page, address)) obstacles.push(`${path} closes on its own`);
      }
      assert.deepEqual(obstacles, []);
    });
  }

  test('do all that a finger does, hear that it is done, and meet nothing behind a dialog', async () => {
    const { page, sandbox } = await app.newDevice('tablet');
    await setUp(page, sandbox);
    await openJob(page, 'Engine department', 'Change lubricating oil and filters');
    await button(page, 'Activate Job').press('Enter');
    await page.getByRole('status').getByText('Activated').waitFor();

    await page.getByRole('button', { name: 'Time used' }).press('Enter');
    await button(page, 'Register time').press('Enter');
    await button(page, '+1 h').press('Enter');
    assert.deepEqual(await readButtons(page), ['+1 h', '−1 h', '+15 m', '−15 m', 'Cancel', 'OK']);
    await enabled(page, 'OK').waitFor();
    assert.equal((await goRound(page, 'Tab', '+1 h')).at(-2), 'OK');
    assert.equal((await goRound(page, 'Shift+Tab', '+1 h')).at(0), 'OK');
    await button(page, 'OK').press('Enter');
    await goBack(page, 'job-list');
    await button(page, 'Menu').press('Enter');
    await page.getByRole('button', { name: 'Log Out' }).press('Enter');
    await button(page, 'No').waitFor();
    assert.deepEqual(await readButtons(page), ['No', 'Yes']);
    await button(page, 'No').press('Enter');
    await button(page, 'No').waitFor({ state: 'detached' });
    await page.getByRole('button', { name: 'Counters' }).press('Enter');

    await page.locator('counters').getByText('601-RH').click();
    await page.getByPlaceholder('Enter value').fill('48240.5');
    await enabled(page, 'Save reading').press('Enter');
    const reading = page.locator('counter [aria-live]').getByRole('button', { name: '48,240.50' });
    await reading.press('Enter');
    await button(page, 'Yes').press('Enter');
    await reading.waitFor({ state: 'detached' });
  });

  test('look through the choices of a form before they take one, and go on from there', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    await openMenu(page, 'Forms');
    await createForm(page, 'Permits', 'Hot-work permit');
    const field = page.getByRole('button', { name: 'Kind of work' });
    await field.press('Enter');
    await page.getByRole('radio').first().press('ArrowDown');
    assert.equal(await page.getByRole('radio', { checked: true }).count(), 0);
    await page.getByRole('radio', { name: 'Welding' }).press('Space');
    await field.and(page.locator(':focus')).getByText('Welding').waitFor();
    await page.keyboard.press('Tab');
    await page.keyboard.press('Shift+Tab');
    await field.and(page.locator(':focus')).waitFor();
  });
});

/** A key does not wait for a button until it can be pressed. */
const enabled = (page: Page, name: string) => page.getByRole('button', { name, disabled: false });

/** What a key meets in a dialog until it is back where it was. */
async function goRound(page: Page, key: string, start: string): Promise<(string | undefined)[]> {
  const met: (string | undefined)[] = [];
  do {
    await page.keyboard.press(key);
    met.push(await page.evaluate(() => document.activeElement?.textContent?.trim()));
  } while (met.at(-1) !== start && met.length < 20);
  return met;
}

/** As a screen reader gets them from the browser. */
async function readButtons(page: Page): Promise<unknown[]> {
  const browser = await page.context().newCDPSession(page);
  const { nodes } = await browser.send('Accessibility.getFullAXTree');
  return nodes.filter(({ role }) => role?.value === 'button').map(({ name }) => name?.value);
}

async function findObstacles(page: Page, path: string): Promise<string[]> {
  const violations = await page.evaluate(async () => {
    const { axe } = window as unknown as { axe: typeof Axe };
    // What still fades in is paler than it will be.
    const moves = document
      .getAnimations()
      .filter(({ effect }) => effect?.getComputedTiming().iterations !== Infinity);
    await Promise.allSettled(moves.map(({ finished }) => finished));
    const { violations } = await axe.run({ resultTypes: ['violations'] });
    // A list may be empty.
    return violations.filter(
      ({ id, nodes }) =>
        id !== 'aria-required-children' ||
        nodes.some(({ target }) => document.querySelector(`${String(target)} ion-item`)),
    );
  });
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .map(
      ({ id, nodes }) =>
        `${path}: ${id}: ${nodes.map(({ target }) => target.join(' ')).join(', ')}`,
    );
}

function findSmallTargets(page: Page): Promise<string[]> {
  return page.evaluate(() =>
    [...document.querySelectorAll('button, ion-button')]
      .filter((target) => target.checkVisibility())
      .map((target) => ({ target, size: target.getBoundingClientRect() }))
      // Half a pixel is lost in rounding.
      .filter(({ size }) => Math.min(size.width, size.height) < 47.5)
      .map(({ target, size }) => {
        const name = target.getAttribute('aria-label') ?? target.textContent?.trim();
        return `"${name}" is only ${Math.round(size.width)} x ${Math.round(size.height)}`;
      }),
  );
}
