import type { Page } from 'playwright-core';
import { button, goBack, takePicture } from './steps.ts';

/** What users do in a form, by the captions of its fields. */

const wizard = (page: Page) => page.locator('page-form-wizard');

/** From the groups of forms to the first page of a new one. */
export async function createForm(page: Page, kind: string, template: string): Promise<void> {
  await page.locator('form-category-list').getByRole('button', { name: 'Add' }).click();
  await page.getByText(kind).click();
  await page.locator('page-create-form').getByText(template).click();
  await wizard(page).getByRole('heading', { name: template }).waitFor();
}

/** From the menu of the open form. */
export async function chooseAction(page: Page, action: string): Promise<void> {
  await button(page, 'Actions').click();
  await page.locator('form-wizard-popover-button').getByText(action, { exact: true }).click();
}

export async function turnPage(page: Page, to: 'Next' | 'Previous' = 'Next'): Promise<void> {
  await wizard(page).getByRole('button', { name: to, exact: true }).click();
}

export async function type(page: Page, caption: string, text: string): Promise<void> {
  await page.getByLabel(caption).fill(text);
}

/** A few short choices stand side by side, others on a page of their own. */
export async function choose(page: Page, caption: string, choice: string): Promise<void> {
  const segment = page.getByRole('group', { name: caption }).getByText(choice, { exact: true });
  const field = page.getByRole('button', { name: caption });
  await segment.or(field).waitFor();
  if (await segment.isVisible()) return segment.click();
  await field.click();
  await page.getByRole('radio', { name: choice, exact: true }).click();
  await field.getByText(choice, { exact: true }).waitFor();
}

/** Today, and now. */
export async function pickDate(page: Page, caption: string): Promise<void> {
  await page.getByRole('button', { name: caption }).click();
  await button(page, 'OK').click();
  await page.locator('date-time-picker').waitFor({ state: 'detached' });
}

export async function attachPicture(page: Page, caption: string): Promise<void> {
  await page.getByRole('button', { name: caption }).click();
  await takePicture(page);
  await goBack(page, 'photos-page');
}

export async function sign(page: Page, caption: string): Promise<void> {
  await page.getByRole('button', { name: caption }).click();
  await draw(page);
  await goBack(page, 'form-field-signature-subpage');
  await page.getByRole('button', { name: caption }).locator('img').waitFor();
}

export async function draw(page: Page): Promise<void> {
  const pad = page.locator('form-field-signature-subpage canvas');
  await pad.scrollIntoViewIfNeeded();
  const { x, y } = (await pad.boundingBox())!;
  await page.mouse.move(x + 30, y + 90);
  await page.mouse.down();
  for (let step = 1; step < 20; step++) {
    await page.mouse.move(x + 30 + step * 8, y + 80 + Math.sin(step) * 40);
  }
  await page.mouse.up();
}

export async function submit(page: Page): Promise<void> {
  await wizard(page).getByRole('button', { name: 'Submit', exact: true }).click();
  await button(page, 'Yes').click();
  await wizard(page).waitFor({ state: 'detached' });
}

/** The permit that the work in a tank needs, from the screen of the job and back to it. */
export async function fillOutPermit(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Fill out Forms' }).click();
  await type(page, 'Space to enter', 'Ballast tank 3, port');
  await choose(page, 'Has the space been ventilated?', 'Yes');
  await type(page, 'Oxygen', '20,9');
  await turnPage(page);
  await pickDate(page, 'Valid until');
  await sign(page, 'Responsible officer');
  await submit(page);
}
