/*
 * Photographs the app's guide, dialogs and screens on several devices at once and lays the
 * pictures out on sheets. One running app serves all devices. For each device the pictures gather
 * in a map by text size, filled by the guide first, then the dialogs, then the plain screens, and
 * turn into sheets only at the end. With `--readme` the app goes to takeReadmePictures instead,
 * and the sheets of earlier runs stay.
 */
import { mkdirSync, rmSync } from 'node:fs';
import { parseArgs } from 'node:util';
import type { Page } from 'playwright-core';
import { type Device, RunningApp, type Size } from './app.ts';
import { dialogs } from './dialogs.ts';
import { everyScreen, openScreen, settle } from './every-screen.ts';
import { takeReadmePictures } from './readme-pictures.ts';
import { setUp } from './steps.ts';

// Takes pictures of every screen of the built app, to be looked at:
//   npm run pictures -- [--device iPhone] [--text 150] [--only Stock] [--language da-DK]
// Each device and text size has sheets with all its screens in test-results/pictures.
//   npm run pictures -- --readme
// draws those that stand in README.md anew.

const { values } = parseArgs({
  options: {
    device: { type: 'string', multiple: true },
    text: { type: 'string', multiple: true },
    /** A part of the path, or the name of a dialog. */
    only: { type: 'string', default: '' },
    language: { type: 'string', default: 'en-GB' },
    readme: { type: 'boolean', default: false },
  },
});
const devices = (values.device ?? ['iPhone', 'phone', 'small phone', 'small tablet']) as Size[];
const textSizes = (values.text ?? ['100', '150']).map(Number);
const folder = 'test-results/pictures';
/** As many as can still be read when one looks at the sheet as a whole. */
const PICTURES_PER_SHEET = 10;

const app = await RunningApp.start();
try {
  if (values.readme) {
    await takeReadmePictures(app);
  } else {
    // A run with `--only Stock` draws fewer sheets than a full one, and older ones would be left
    // among them. `force` lets the run pass when there is no folder yet.
    rmSync(folder, { recursive: true, force: true });
    mkdirSync(folder, { recursive: true });
    await Promise.all(devices.map(takePictures));
  }
} finally {
  await app.stop();
}

async function takePictures(size: Size): Promise<void> {
  const pictures = new Map<number, { name: string; image: Buffer }[]>(
    textSizes.map((text) => [text, []]),
  );
  // Each call adds one picture per text size of the page as it stands, so the lists of all sizes
  // hold the same names in the same order.
  const take = async (page: Page, name: string) => {
    for (const [text, images] of pictures) {
      await page.evaluate((percent) => {
        document.documentElement.style.setProperty('--base-font-size', `${percent}%`);
      }, text);
      await page.waitForTimeout(150);
      images.push({ name, image: await page.screenshot() });
    }
  };

  // An empty filter is part of every string, so the guide is walked without `--only`, and skipped
  // with `--only Stock`. It takes a device of its own, because setUp below has to start from the
  // guide's first slide.
  if ('guide'.includes(values.only)) await walkThroughGuide(await app.newDevice(size), take);
  const device = await app.newDevice(size);
  const { page, sandbox } = device;
  await setUp(page, sandbox);
  await speak(page);
  const addresses = await everyScreen(device);
  for (const [name, { path, taps }] of Object.entries(dialogs)) {
    if (!name.includes(values.only)) continue;
    // A dialog names its screen by a path that must be among the addresses everyScreen found.
    await openScreen(page, addresses.get(path)!);
    try {
      // Each tap may need what the one before it opened, hence the wait in between. A tap that
      // fails within its 5 seconds ends the way with a message, and the picture shows how far it
      // came.
      for (const place of taps) {
        await page.locator(place).locator('visible=true').first().click({ timeout: 5000 });
        await settle(page);
      }
    } catch (error) {
      console.log(`The way to "${name}" ends early. ${String(error).split('\n')[0]}`);
    }
    await take(page, name);
    // Loads the page anew so that the open dialog does not lie over the next screen.
    await page.reload();
  }
  for (const [path, address] of addresses) {
    if (!path.includes(values.only)) continue;
    await openScreen(page, address);
    await take(page, path);
  }

  for (const error of device.errors) console.log(error);
  for (const [text, images] of pictures) {
    // With 23 pictures, `first` is 0, 10 and 20: three sheets, the last with three pictures. The
    // first for a small phone at 150 % is `small-phone-150-1.png`. Without pictures no sheet is
    // made.
    for (let first = 0; first < images.length; first += PICTURES_PER_SHEET) {
      const name = `${size.replace(' ', '-')}-${text}-${1 + first / PICTURES_PER_SHEET}`;
      const shown = images.slice(first, first + PICTURES_PER_SHEET);
      await makeSheet(device, `${folder}/${name}.png`, shown);
    }
  }
}

async function walkThroughGuide(device: Device, take: (page: Page, name: string) => Promise<void>) {
  const { page, sandbox } = device;
  // The locator is looked up again at each use, so it still fits after the reload in speak and on
  // the later slides.
  const next = page.locator('quick-guide-component ion-footer ion-button').last();
  await next.waitFor();
  await speak(page);
  await next.waitFor();
  await take(page, 'guide');
  await next.click();
  await settle(page);
  await take(page, 'guide, server');
  const [{ login, password }] = sandbox.state.accounts;
  await page.locator('input[type=url]').fill(sandbox.url);
  await page.locator('input[autocomplete=username]').fill(login);
  await page.locator('input[type=password]').fill(password);
  await next.click();
  await page.locator('unit-selection-page ion-item').first().waitFor();
  await settle(page);
  await take(page, 'guide, units');
}

/** The app speaks the language that the device has as the page loads. */
async function speak(page: Page): Promise<void> {
  // The script runs before the page's own ones, but only from the next load on, hence the reload.
  // It stays in force for later loads of this page.
  await page.addInitScript((language) => {
    Object.defineProperty(navigator, 'language', { get: () => language });
  }, values.language);
  await page.reload();
}

async function makeSheet(
  { context, size }: Device,
  path: string,
  images: { name: string; image: Buffer }[],
): Promise<void> {
  const page = await context.newPage();
  const width = /tablet|iPad/i.test(size) ? 500 : 300;
  // At most five pictures stand in a row. On a phone that gives 316 × 5 = 1580 px, while five
  // figures with gaps and margins take 1548, so a sixth wraps. The height is only a start, as the
  // full page is captured.
  await page.setViewportSize({ width: (width + 16) * Math.min(images.length, 5), height: 400 });
  const figures = images.map(
    ({ name, image }) =>
      `<figure><figcaption>${name}</figcaption><img src="data:image/png;base64,${image.toString('base64')}"></figure>`,
  );
  await page.setContent(`
    <style>
      body { display: flex; flex-wrap: wrap; gap: 8px; margin: 8px; background: #999; font: 12px sans-serif; }
      figure { width: ${width}px; margin: 0; }
      img { width: 100%; }
    </style>
    ${figures.join('')}`);
  await page.screenshot({ path, fullPage: true });
  await page.close();
}
