import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { everySize, RunningApp } from './app.ts';
import { button, screenIsComplete, wayBack } from './steps.ts';

// The app with a sheet of notes as one screen more: it may be left only with the user's consent.

let app: RunningApp;
before(async () => (app = await RunningApp.start('.angular/panes')));
after(() => app.stop());

for (const size of everySize) {
  test(`a screen that refuses to be left stays as it is on a ${size}`, async () => {
    const { page, errors } = await app.newDevice(size);
    const notes = page.getByLabel('Notes on Log', { exact: true });
    await notes.fill('Bearing runs warm');
    const address = page.url();

    await button(page, 'Settings').click();
    await button(page, 'No').click();
    await page.getByRole('alertdialog').waitFor({ state: 'detached' });
    assert.equal(page.url(), address);
    assert.equal(await notes.inputValue(), 'Bearing runs warm');
    assert.equal(await page.locator('job-list-overview').isVisible(), size === 'tablet');

    await button(page, 'Next sheet').click();
    await button(page, 'Yes').click();
    await page.getByLabel('Notes on Log, continued').fill('Ordered a new one');
    await screenIsComplete(page);
    await wayBack(page, 'paper-sheet:not(.ion-page-hidden)').click();
    await button(page, 'Yes').click();
    await page.getByLabel('Notes on Log, continued').waitFor({ state: 'detached' });
    assert.equal(await notes.inputValue(), 'Bearing runs warm');

    await button(page, 'Settings').click();
    await button(page, 'Yes').click();
    await notes.waitFor({ state: 'detached' });
    await page.getByText('Synchronize All').waitFor();
    assert.deepEqual(errors, []);
  });
}
