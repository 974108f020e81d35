/*
 * Enters counter and measurement readings as a user would, then compares what the sandbox holds
 * with what was typed. The same walk serves with and without a network: offline, the readings are
 * made first and sent once the network is back. The closing comparisons rely on the whole walk,
 * since a reading that was deleted on the way must not turn up in them.
 */
import assert from 'node:assert/strict';
import type { Locator, Page } from 'playwright-core';
import { type Device, picture } from './app.ts';
import { journey } from './journey.ts';
import {
  button,
  findNetwork,
  goBack,
  goOffline,
  openMenu,
  scan,
  setUp,
  slide,
  synchronize,
} from './steps.ts';

journey('readings on the way through the engine room', enterReadings);

async function enterReadings(device: Device, online: boolean) {
  const { errors, page, sandbox, size } = device;
  await setUp(page, sandbox);
  // Only after the set-up, which has to reach the server.
  if (!online) await goOffline(device);

  await openMenu(page, 'Counters');
  await scan(page, 'counters', 'ct601-rh');
  // The other counter has to vanish first, which shows that the scan has narrowed the list.
  await page.locator('counters').getByText('704-RH').waitFor({ state: 'detached' });
  await page.locator('counters').getByText('Main engine').click();
  const counter = page.locator('counter');
  await counter.getByText('48,213.50 h').waitFor();
  await pickDay(page, counter, -1);
  // This is 187 h above the latest 48,213.5 and brings up the warning. The 48,240.5 entered after
  // Cancel is only 27 h above it and is saved.
  await counter.getByPlaceholder('Enter value').fill('48400,5');
  await button(page, 'Save reading').click();
  const warning = page.getByRole('alertdialog');
  await warning.getByText('The acceptable deviation in percent is exceeded').waitFor();
  await picture(device, 'counter-warning');
  await button(page, 'Cancel').click();
  await warning.waitFor({ state: 'detached' });
  await counter.getByPlaceholder('Enter value').fill('48240,5');
  await button(page, 'Save reading').click();
  const saved = counter.locator('oxa-readings').filter({ hasText: 'New readings' });
  await saved.getByText('48,240.50 h').waitFor();

  // A second reading, for today, is made only to be deleted, so yesterday's is the latest again.
  await pickDay(page, counter, 0);
  await counter.getByPlaceholder('Enter value').fill('48250.25');
  await button(page, 'Save reading').click();
  await slide(page, saved.locator('ion-item-sliding', { hasText: '48,250.25' }), 'left');
  await picture(device, 'counter');
  await button(page, 'Delete').click();
  await saved.getByText('48,250.25').waitFor({ state: 'detached' });
  if (size === 'phone') await goBack(page, 'counter');
  await page.locator('counters').getByText('Latest reading [h]: 48,240.50').waitFor();

  await openMenu(page, 'Measurements');
  await page.locator('measurements').getByText('lubricating oil used').click();
  const measurement = page.locator('measurement');
  await measurement.getByPlaceholder('Enter value').fill('198,5');
  // A value alone is not enough to save; the date and remark follow before the button is clicked.
  assert.ok(await button(page, 'Save reading').isDisabled());
  await measurement.getByPlaceholder('mm-dd-yyyy').fill('01-06-2026');
  await measurement.getByPlaceholder('Enter remark').fill('Topped up after the oil change');
  await picture(device, 'measurement');
  await button(page, 'Save reading').click();
  await measurement.getByText('198.5 l').waitFor();
  if (size === 'phone') await goBack(page, 'measurement');

  if (!online) {
    await findNetwork(device);
    await synchronize(page);
  }
  await synchronize(page);
  await openMenu(page, 'Changes');
  await page.getByText('Everything is synced with KOLVANE').waitFor();

  const booked = (kind: string) => sandbox.state.collection(kind).all();
  // The Swedish locale writes a date as year-month-day, which gives the local calendar day in the
  // form the sandbox holds. `toISOString` could give a neighbouring day near midnight.
  assert.deepEqual(
    booked('counterReadings').map(({ value, valueDate }) => [value, valueDate]),
    [[48240.5, `${dayFromToday(-1).toLocaleDateString('sv')}T00:00:00.000Z`]],
  );
  assert.deepEqual(
    booked('measurementReadings').map(({ value, readingPeriod, remark }) => ({
      value,
      readingPeriod,
      remark,
    })),
    [{ value: 198.5, readingPeriod: '01-06-2026', remark: 'Topped up after the oil change' }],
  );
  assert.deepEqual(errors, []);
}

function dayFromToday(days: number): Date {
  const day = new Date();
  // `setDate` rolls over the ends of months: on 1 March, -1 asks for day 0, the last day of
  // February.
  day.setDate(day.getDate() + days);
  return day;
}

/**
 * Turns at most one page of the calendar, so the day must lie in this month or the one next to it.
 */
async function pickDay(page: Page, screen: Locator, fromToday: number): Promise<void> {
  const day = dayFromToday(fromToday);
  const inWords = (options: Intl.DateTimeFormatOptions) => day.toLocaleString('en-GB', options);
  await screen.getByRole('button', { name: 'Date' }).click();
  const picker = page.locator('day-picker');
  // `isVisible` below answers at once without waiting, so the picker must be on view before it is
  // asked.
  await picker.getByRole('button', { name: 'Previous month' }).waitFor();
  const month = picker.getByText(inWords({ month: 'long', year: 'numeric' }));
  if (!(await month.isVisible())) {
    const direction = fromToday < 0 ? 'Previous month' : 'Next month';
    await picker.getByRole('button', { name: direction }).click();
    await month.waitFor();
  }
  // The name matches as a part of the label, and "1 May" alone would also fit 21 May; the weekday
  // in front rules that out.
  const name = inWords({ weekday: 'long', month: 'long', day: 'numeric' });
  await picker.getByRole('button', { name }).click();
  await button(page, 'OK').click();
  await picker.waitFor({ state: 'detached' });
}
