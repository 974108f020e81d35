import assert from 'node:assert/strict';
import type { Locator, Page } from 'playwright-core';
import { photo } from '../sandbox/data/photo.ts';
import type { Device, Sandbox } from './app.ts';

/** What users do again and again, in their words. */

interface LogIn {
  login?: string;
  password?: string;
}

export const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

/** From the guide's first slide to the answer of the server. */
export async function connect(page: Page, sandbox: Sandbox, logIn: LogIn = {}): Promise<void> {
  await button(page, 'Next').click();
  await typeConnection(page, sandbox, logIn);
  await button(page, 'Next').click();
}

export async function typeConnection(
  page: Page,
  { url }: Sandbox,
  { login = 'karlsen', password = 'nordlys' }: LogIn,
): Promise<void> {
  await page.getByLabel('Server Address').fill(url);
  await page.getByLabel('Login').fill(login);
  await page.getByLabel('Password').fill(password);
}

/** What the installation comes to hold of the work on a job, beside what it held before. */
export function followBookings({ state }: Sandbox, jobName: string) {
  const { guid } = state.jobs.find(({ name }) => name === jobName)!;
  const all = () => state.jobHistories.all(({ jobGuid }) => jobGuid === guid);
  const before = new Set(all().map((history) => history.guid));
  return () => all().filter((history) => !before.has(history.guid));
}

/** The first run, from an empty device to the job lists. */
export async function setUp(page: Page, sandbox: Sandbox, unit = 'Nordlys Star'): Promise<void> {
  await connect(page, sandbox);
  await page.getByRole('radio', { name: unit }).click();
  await button(page, 'Synchronize').click();
  await page.getByText('Engine department').waitFor();
  await page.getByRole('dialog').first().waitFor({ state: 'detached' });
}

/** From the job lists to the jobs of one, narrowed down to those that hold the text. */
export async function findJobs(page: Page, jobList: string, text: string): Promise<Locator> {
  await page.locator('job-list-overview').getByText(jobList).click();
  const list = page.locator('job-list');
  await list.getByPlaceholder('Search').fill(text);
  return list.locator('job-thumbnail').filter({ hasText: text });
}

/** From the job lists to the only job that holds the text. */
export async function openJob(page: Page, jobList: string, text: string): Promise<void> {
  const jobs = await findJobs(page, jobList, text);
  await page.getByText('Results: 1').waitFor();
  await jobs.click();
  await page.getByText('Job Information').waitFor();
}

/** A screen that gives way to another stays on view until the other one is complete. */
export async function screenIsComplete(page: Page): Promise<void> {
  await page.waitForFunction(() =>
    [...document.querySelectorAll('ion-router-outlet')].every(
      ({ children }) => [...children].filter((screen) => screen.checkVisibility()).length < 2,
    ),
  );
}

/** Two screens can have a way back: side by side, or while one gives way to the other. */
export const wayBack = (page: Page, screen: string) =>
  page.locator(screen).getByRole('button', { name: 'Back' });

/** From a screen that closes without a question. */
export async function goBack(page: Page, screen: string): Promise<void> {
  const left = await wayBack(page, screen).elementHandle();
  await wayBack(page, screen).click();
  await left!.waitForElementState('hidden');
}

/** Books the user's own hours on the open job, from its screen and back to it. */
export async function registerTime(page: Page, steps: string[], sum: string): Promise<void> {
  await page.getByRole('button', { name: 'Time used' }).click();
  await button(page, 'Register time').click();
  const picker = page.locator('manhour-picker');
  for (const step of steps) await button(page, step).click();
  await picker.getByText(sum).waitFor();
  await button(page, 'OK').click();
  await picker.waitFor({ state: 'detached' });
  await goBack(page, 'jobhistory-resources');
}

/** Where the entries of the menu lead to. */
const menu = {
  Jobs: 'job-list-overview',
  Forms: 'form-category-list',
  Counters: 'counters',
  Measurements: 'measurements',
  Stock: 'stock',
  Components: 'move-component-search',
  Changes: 'changes-page',
};
type MenuEntry = keyof typeof menu;

export async function chooseInMenu(page: Page, entry: MenuEntry): Promise<void> {
  await screenIsComplete(page);
  await button(page, 'Menu').click();
  await page.locator('ion-menu').getByText(entry).click();
  await page.locator('ion-menu').waitFor({ state: 'hidden' });
}

/** The menu closes while the screen behind it still loads. */
export async function openMenu(page: Page, entry: MenuEntry): Promise<void> {
  await chooseInMenu(page, entry);
  await page.locator(`${menu[entry]}:not(.ion-page-hidden)`).waitFor();
  await screenIsComplete(page);
}

/** In a browser the app has no camera and asks for a file; once installed, it does not ask. */
export async function takePicture(page: Page, image: Uint8Array = photo): Promise<void> {
  const pictures = page.locator('picture-gallery').getByRole('button');
  const taken = await pictures.count();
  const file = { name: 'plate.jpg', mimeType: 'image/jpeg', buffer: Buffer.from(image) };
  page.once('filechooser', (chooser) => void chooser.setFiles(file));
  await button(page, 'Take Picture').click();
  await pictures.nth(taken).waitFor();
}

interface SlidingRow {
  getOpenAmount(): Promise<number>;
}

/** Slides a row aside, to what lies behind it. It may be drawn a moment before it can be moved. */
export async function slide(page: Page, row: Locator, to: 'left' | 'right'): Promise<void> {
  do {
    const { x, y, width, height } = (await row.boundingBox())!;
    const [from, end] = to === 'left' ? [x + width - 20, x + 20] : [x + 20, x + width - 20];
    await page.mouse.move(from, y + height / 2);
    await page.mouse.down();
    await page.mouse.move(end, y + height / 2, { steps: 10 });
    await page.mouse.up();
  } while (!(await row.evaluate((element) => (element as unknown as SlidingRow).getOpenAmount())));
}

/** The browser has no camera for this: the code is typed. */
export async function scan(page: Page, screen: string, code: string): Promise<void> {
  await page.locator(screen).getByRole('button', { name: 'Scan' }).click();
  const dialog = page.locator('scan-dialog');
  await dialog.getByRole('textbox').fill(code);
  await page.keyboard.press('Enter');
  await dialog.waitFor({ state: 'detached' });
}

/** Without a network, apart from what an installed app has on the device: its own screens. */
export async function goOffline({ context, page }: Device): Promise<void> {
  const { origin } = new URL(page.url());
  await context.route(`${origin}/**`, async (route) =>
    route.fulfill({ response: await route.fetch() }),
  );
  await context.setOffline(true);
}

/** A run that finds no network says so; then there is one again. */
export async function findNetwork({ context, page }: Device): Promise<void> {
  await assert.rejects(synchronize(page), /You are not connected to the internet/);
  await button(page, 'OK').click();
  await context.setOffline(false);
}

/** A run from the bar below a list; it ends well, or the step fails with what the user reads. */
export async function synchronize(page: Page): Promise<void> {
  const run = page.locator('synchronization-page');
  await screenIsComplete(page);
  await button(page, 'Synchronize').click();
  await run.waitFor({ state: 'attached' });
  const failure = page.getByRole('alertdialog');
  await Promise.race([
    run.waitFor({ state: 'detached' }),
    failure.waitFor().then(async () => {
      throw new Error(await failure.innerText());
    }),
  ]);
}
