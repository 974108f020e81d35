import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import { everySize, RunningApp } from './app.ts';
import { button, goBack, openMenu, setUp, synchronize } from './steps.ts';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

describe('the lists of forms', { concurrency: 2 }, () => {
  for (const size of everySize) {
    test(`lead to a new form, which can be deleted, on a ${size}`, async () => {
      const { page, sandbox, errors } = await app.newDevice(size);
      await setUp(page, sandbox);
      await openMenu(page, 'Forms');
      const groups = page.locator('form-category-list ion-item');
      const count = (group: string, forms: number) =>
        groups.filter({ hasText: group }).getByText(String(forms), { exact: true }).waitFor();
      await count('In progress', 1);
      await count('Submitted', 2);

      await button(page, 'Add').click();
      await page.getByText('Inspections').click();
      await button(page, 'Back').click();
      await page.getByText('Permits').click();
      await page.getByText('Hot-work permit').click();
      await page.getByLabel('Where will the work be done?').fill('Pump room');
      if (size === 'phone') {
        await goBack(page, 'page-form-wizard');
        await goBack(page, 'form-category');
      }
      await count('Draft', 1);
      await groups.filter({ hasText: 'Draft' }).click();

      const forms = page.locator('form-category ion-item-sliding');
      const permit = forms.filter({ hasText: 'Hot-work permit' });
      if (size === 'tablet') {
        await permit.click();
        await page.getByLabel('Where will the work be done?').waitFor();
      }
      await permit.evaluate((row: Element & { open?: (side: string) => void }) =>
        row.open?.('end'),
      );
      await permit.getByText('Delete').click();
      await button(page, 'Yes').click();
      await page.getByText('There are no forms here.').waitFor();
      await page.locator('page-form-wizard').waitFor({ state: 'detached' });
      await synchronize(page);
      assert.equal(sandbox.requests.to('Forms/appSubmit').length, 0);
      assert.deepEqual(errors, []);
    });
  }
});
