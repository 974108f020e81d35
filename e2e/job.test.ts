import assert from 'node:assert/strict';
import { type Device, picture } from './app.ts';
import { journey } from './journey.ts';
import {
  button,
  findJobs,
  findNetwork,
  followBookings,
  goBack,
  goOffline,
  openJob,
  openMenu,
  registerTime,
  setUp,
  synchronize,
} from './steps.ts';

const JOB = 'Adjust valve clearances';
const REMARK = 'Unit 3 was 0.1 mm too wide; set to 0.5 mm.';

journey('a job from the list to the installation', doJob);

async function doJob(device: Device, online: boolean) {
  const { errors, page, sandbox, size } = device;
  const bookings = followBookings(sandbox, JOB);
  await setUp(page, sandbox);
  if (!online) await goOffline(device);

  await openJob(page, 'Engine department', JOB);
  await button(page, 'Activate Job').click();

  await registerTime(page, ['+1 h', '+1 h', '+15 m', '+15 m'], '2 h 30 m');

  await page.getByRole('button', { name: 'Remarks' }).click();
  await page.getByPlaceholder('Type your remark').fill(REMARK);
  await goBack(page, 'jobhistory-remarks');

  await button(page, 'Finalize Job').click();
  await picture(device, 'finalize');
  const today = new Date();
  const done = new Date(today.getFullYear(), today.getMonth() - 1, 15);
  const inWords = (options: Intl.DateTimeFormatOptions) => done.toLocaleString('en-GB', options);
  await page.getByRole('button', { name: /\d{4}$/ }).click();
  await page.getByRole('button', { name: 'Previous month' }).click();
  await page.getByText(inWords({ month: 'long', year: 'numeric' })).waitFor();
  await page.getByRole('button', { name: inWords({ month: 'long', day: 'numeric' }) }).click();
  await picture(device, 'done-date');
  await button(page, 'OK').click();
  await button(page, 'Finalize').click();
  await page.getByRole('status').getByText('Finalized').waitFor();

  if (size === 'phone') await goBack(page, 'job');
  await goBack(page, 'job-list');
  await openMenu(page, 'Changes');
  const pending = page.locator('ion-list', { hasText: 'Unsynced changes' });
  for (const change of ['Job activated', 'Remarks', 'Job finalized']) {
    await pending.getByText(change).waitFor();
  }
  if (!online) await findNetwork(device);
  await synchronize(page);
  await pending.getByText('Everything is synced with KOLVANE').waitFor();

  assert.deepEqual(
    bookings().map(({ status, doneDate, resources, responses }) => ({
      status,
      doneDate: new Date(doneDate).toDateString(),
      hours: resources.map(({ manhour }) => manhour),
      remarks: responses.map((response) => response['text']),
    })),
    [{ status: 'Final', doneDate: done.toDateString(), hours: [2.5], remarks: [REMARK] }],
  );

  await goBack(page, 'changes-page');
  await findJobs(page, 'Engine department', 'valve');
  await page.getByText('Test the safety valves of the boiler').waitFor();
  assert.equal(await page.getByText(JOB).count(), 0);
  assert.deepEqual(errors, []);
}
