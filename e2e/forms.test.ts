import assert from 'node:assert/strict';
import { after, before, describe, test } from 'node:test';
import { formTemplateGuid } from '../sandbox/data/forms.ts';
import { decideForm, unpack } from '../sandbox/forms.ts';
import { pick } from '../sandbox/values.ts';
import { type Device, everySize, picture, RunningApp, type Sandbox } from './app.ts';
import { browserKeeps } from './browser-data.ts';
import {
  choose,
  chooseAction,
  createForm,
  draw,
  pickDate,
  submit,
  attachPicture,
  turnPage,
  type,
} from './form-steps.ts';
import { button, goBack, openMenu, setUp, synchronize } from './steps.ts';

let app: RunningApp;
before(async () => (app = await RunningApp.start()));
after(() => app.stop());

const PERMIT = 'Hot-work permit';
const PLACE = 'Where will the work be done?';

describe('a form', { concurrency: 3 }, () => {
  for (const size of everySize) {
    test(`is filled in, left, mended, signed, sent, rejected and sent again on a ${size}`, async () => {
      const device = await app.newDevice(size);
      const { page, sandbox, errors } = device;
      await setUp(page, sandbox);
      await openMenu(page, 'Forms');
      await createForm(page, 'Permits', PERMIT);
      await fillInAndLeave(device);
      await mendAndSign(device);
      await submit(page);
      await synchronize(page);
      assert.deepEqual(readPermits(sandbox), ['1 Μηχανοστάσιο']);
      assert.equal(sandbox.state.documents.size, 2);

      const { kolvaneFormNo } = findPermits(sandbox)[0];
      decideForm(sandbox.state, kolvaneFormNo, { status: 'Rejected', remark: 'Which frame?' });
      await synchronize(page);
      await goBack(page, 'form-category');
      await openGroup(page, 'Rejected');
      await page.getByText('Which frame?').waitFor();
      await picture(device, 'form-rejected');
      await chooseAction(page, 'Reopen');
      await type(page, PLACE, 'Frame 42');
      await turnPage(page);
      await turnPage(page);
      await submit(page);
      await synchronize(page);
      assert.deepEqual(readPermits(sandbox), ['3 Frame 42']);
      assert.equal(sandbox.state.documents.size, 2);
      assert.deepEqual(errors, []);
    });
  }

  test('is sent while it is open, typed on, and sent again', async () => {
    const { page, sandbox, errors } = await app.newDevice('tablet');
    await setUp(page, sandbox);
    await openMenu(page, 'Forms');
    await createForm(page, 'Inspections', 'Inspection record');
    await type(page, 'Findings', 'Rust');
    await synchronize(page);
    assert.equal(await page.getByLabel('Findings').inputValue(), 'Rust');
    await type(page, 'Findings', 'Rust at frame 42');
    await choose(page, 'Free of leaks?', 'Yes');
    await submit(page);
    await synchronize(page);

    const form = sandbox.state.forms.find(({ hashCode }) => hashCode === 2)!;
    const sent = sandbox.requests.to('Forms/appSubmit');
    assert.deepEqual(
      sent.map(({ body }) => pick(body, ['kolvaneFormNo', 'hashCode', 'status'])),
      [
        { kolvaneFormNo: null, hashCode: null, status: 'Open' },
        { kolvaneFormNo: form.kolvaneFormNo, hashCode: 1, status: 'Approved' },
      ],
    );
    assert.equal(readAnswer(form, 'Remark'), 'Rust at frame 42');
    assert.deepEqual(errors, []);
  });

  test('can be given up, with a question, once the office has refused it', async () => {
    const { page, sandbox } = await app.newDevice('phone');
    await setUp(page, sandbox);
    await openMenu(page, 'Forms');
    await createForm(page, 'Inspections', 'Inspection record');
    await type(page, 'Findings', 'Rust');
    await goBack(page, 'page-form-wizard');
    await goBack(page, 'form-category');
    sandbox.faults.add({ action: 'status', status: 400, path: 'Forms/appSubmit' });
    await openMenu(page, 'Changes');
    await assert.rejects(synchronize(page), /Inspection record: Form/);
    await button(page, 'OK').click();
    await page.getByText('Tap to read why').click();
    await button(page, 'Delete').click();
    await button(page, 'Yes').click();
    await page.getByText('Everything is synced with KOLVANE').waitFor();
  });

  test('lists what is missing above the button that closes the list, not below it', async () => {
    const { page, sandbox } = await app.newDevice('small phone');
    await setUp(page, sandbox);
    await page.addStyleTag({ content: ':root { --ion-safe-area-bottom: 34px !important }' });
    await openMenu(page, 'Forms');
    await createForm(page, 'Permits', 'Hot-work permit');
    await chooseAction(page, 'Submit');
    const actions = page.locator('form-faults .dialog-actions');
    await actions.getByRole('button').click({ trial: true });
    const isListBelow = await actions.evaluate((bar) => {
      const { bottom } = bar.getBoundingClientRect();
      return !!document.elementFromPoint(innerWidth / 2, bottom + 4)?.closest('li');
    });
    assert.equal(isListBelow, false);
  });
});

/** Two of three pages. In between, the form is left in every way that the device has. */
async function fillInAndLeave({ page, size }: Device) {
  await type(page, PLACE, 'Μηχανοστάσιο');
  await type(page, 'What will be done', 'Weld a bracket\nat frame 42');
  await choose(page, 'Kind of work', 'Welding');
  if (size === 'phone') {
    await page.goBack();
  } else {
    await openMenu(page, 'Jobs');
    await openMenu(page, 'Forms');
  }
  await openGroup(page, 'Draft');
  await page.getByLabel(PLACE).waitFor();
  assert.equal(await page.getByLabel(PLACE).inputValue(), 'Μηχανοστάσιο');

  await pickDate(page, 'Valid from');
  await type(page, 'For how many hours?', '2');
  await turnPage(page);
  await page.getByLabel('The officer on watch knows').check();
  await choose(page, 'Is everything that burns removed', 'Yes');
  await choose(page, 'Is a fire hose laid out', 'Not relevant');
  await pickDate(page, 'When was the gas measured?');
  await type(page, 'Flammable gas', '0');
  await attachPicture(page, 'Pictures of the place');
  await type(page, 'Oxygen', '20,9');
  await browserKeeps(page, '"Value":20.9');
  // The user stays in the form.
  await page.reload();
  await page.getByLabel(PLACE).waitFor();
}

/** What is wrong on the last page is found before that was ever opened. */
async function mendAndSign(device: Device) {
  const { page } = device;
  await turnPage(page);
  assert.equal(await page.getByLabel('Oxygen').inputValue(), '20.9');
  await chooseAction(page, 'Submit');
  const faults = page.getByRole('alertdialog');
  await faults.getByText('Responsible for the work').waitFor();
  await picture(device, 'form-faults');
  await faults.getByText('Share of oxygen, Row 1 of 1').click();

  await type(page, 'Share of oxygen', '20,7');
  await page.getByText('Value must be between 20.8 and 21').waitFor();
  await type(page, 'Share of oxygen', '20,9');
  await choose(page, 'Read by', 'Fire watch');
  await type(page, 'Place of measurement', 'Frame 42');
  await picture(device, 'form-table');
  // By the device's own way back, which the page does not hear of.
  await page.goBack();

  await choose(page, 'Who keeps the fire watch?', 'Fitter');
  await page.getByRole('button', { name: 'Responsible for the work' }).click();
  await draw(page);
  await picture(device, 'form-signature');
  await page.goBack();
  await page.getByRole('button', { name: 'Responsible for the work' }).locator('img').waitFor();
}

async function openGroup(page: Device['page'], group: string) {
  await page.locator('form-category-list').getByText(group).click();
  await page.locator('form-overview').getByText(PERMIT).click();
}

/** Those that came from the device. */
const findPermits = ({ state }: Sandbox) =>
  state.forms.all(
    ({ formTemplateGuid: template, status }) =>
      template === formTemplateGuid('F-10') && status === 'AwaitingApproval',
  );

const readPermits = (sandbox: Sandbox) =>
  findPermits(sandbox).map((form) => `${form.hashCode} ${readAnswer(form, 'Place')}`);

function readAnswer(form: { formJSONbase64String: string }, fieldName: string) {
  const { Fields } = unpack(form.formJSONbase64String);
  return Fields.find(({ FieldName }) => FieldName === fieldName)!['Value'];
}
