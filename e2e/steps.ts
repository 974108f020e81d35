import type { Page } from 'playwright-core';
import type { Sandbox } from './app.ts';

/** What users do again and again, in their words. */

export interface LogIn {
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

/** The first run, from an empty device to the job lists. */
export async function setUp(page: Page, sandbox: Sandbox, unit = 'Nordlys Star'): Promise<void> {
  await connect(page, sandbox);
  await page.getByRole('radio', { name: unit }).click();
  await button(page, 'Synchronize').click();
  await page.getByText('Engine department').waitFor();
}

/** From the job lists to a job that is found by a part of its name. */
export async function openJob(page: Page, jobList: string, text: string): Promise<void> {
  await page.getByText(jobList).click();
  await page.getByRole('heading', { name: jobList }).waitFor();
  await page.getByPlaceholder('Search').fill(text);
  await page.getByText('Results: 1').waitFor();
  await page.locator('job-thumbnail').filter({ hasText: text }).click();
  await page.getByText('Job Information').waitFor();
}

export async function openMenu(page: Page, entry: string): Promise<void> {
  await button(page, 'Menu').click();
  await page.locator('ion-menu').getByText(entry).click();
}

/** A run from the bar below a list; it ends well, or the step fails with what the user reads. */
export async function synchronize(page: Page): Promise<void> {
  const run = page.locator('synchronization-page');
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
