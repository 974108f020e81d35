import type { Page } from 'playwright-core';
import type { Device, Sandbox } from './app.ts';
import { onlyWithin } from './dialogs.ts';
import { readScreens, type Screen } from './route-table.ts';

// Every screen that has an address, opened with records of the sample installation.

const NEW_JOB = 'JobLists/create';
/** This one logs the user off. */
const LAST = 'SwitchUserPage';
/** Most screens of a job have something to show for this one, some only for another. */
const JOB = '1001';
const OTHER_JOBS: Record<string, string> = {
  Items: '1003',
  JobActivationForms: '1005',
  JobCompletionForms: '1031',
  JobFormTemplates: '3006',
  JobHistoryItemUsage: '1030',
  JobHistoryPictures: '1030',
  JobHistoryRemarks: '1030',
  JobHistoryResources: '1030',
  RelatedJobs: '1002',
};

/** The records by which a path's parameters are filled in. A screen with a new parameter adds it here. */
function examples({ state }: Sandbox, path: string): Record<string, string | undefined> {
  const jobNo = OTHER_JOBS[/:jobGuid\/(\w+)/.exec(path)?.[1] ?? ''] ?? JOB;
  const job = state.jobs.find((each) => each.jobNo === jobNo);
  const history = state.jobHistories.find((each) => each.jobGuid === job?.guid);
  const item = state.items.find(({ warehouses }) => warehouses.length > 0);
  const place = item?.warehouses[0];
  const firstOf = (kind: string) => state.collection(kind).all()[0]?.guid;
  return {
    jobGuid: job?.guid,
    jobListGuid: state.jobLists.find(({ name }) => name === 'Engine department')?.guid,
    jobHistoryGuid: history?.guid,
    componentGuid: job?.componentGuid,
    parentComponentGuid: firstOf('components'),
    relatedJobGuid: state.jobs.find((each) => each.jobNo === '1002-1')?.guid,
    counterGuid: firstOf('counters'),
    measurementGuid: firstOf('measurements'),
    itemGuid: item?.guid,
    warehouseGuid: place?.guidForReferencedObject,
    itemLocationGuid: state
      .collection('itemLocations')
      .find(({ itemLocationNo }) => itemLocationNo === place?.locationNo)?.guid,
    id: state.forms.find(({ status }) => status === 'Rejected')?.guid,
    CacheKey: '1',
    IsReadOnly: 'false',
  };
}

/**
 * The addresses within the app, by the path that its route table has for them. One that is reached in
 * several ways is there once.
 */
export async function everyScreen({ size, sandbox }: Device): Promise<Map<string, string>> {
  const isPhone = !/tablet|pad/i.test(size);
  const addresses = new Map<string, string>();
  for (const { path, only } of await differentScreens()) {
    const values = examples(sandbox, path);
    const unknown = [...path.matchAll(/:(\w+)/g)].filter(([, name]) => !values[name]);
    if (unknown.length > 0) throw new Error(`Add an example for ${unknown.join(', ')} of ${path}.`);
    const filled = path.replace(/:(\w+)/g, (_, name: string) => values[name]!);
    const isList = isPhone || only === 'list';
    const beside = `JobList/${values.jobListGuid}`;
    addresses.set(
      path,
      isList ? `/(main:root//sidemenu:${filled})` : `/(main:${filled}//sidemenu:${beside})`,
    );
  }
  return addresses;
}

async function differentScreens(): Promise<Screen[]> {
  const screens = (await readScreens()).filter(
    ({ only, path }) => only !== 'detail' && !onlyWithin.some((start) => path.startsWith(start)),
  );
  const place = ({ path }: Screen) => (path === LAST ? 2 : path.startsWith(NEW_JOB) ? 1 : 0);
  screens.sort((one, other) => place(one) - place(other));
  const isFirst = ({ load }: Screen, index: number) =>
    screens.findIndex((each) => String(each.load) === String(load)) === index;
  return screens.filter(isFirst);
}

/** Opens an address as the browser's history does, without loading the app anew. */
export async function openScreen(page: Page, address: string): Promise<void> {
  // The screens of a new job belong to one that has been begun.
  const wasNewJob = page.url().includes(NEW_JOB);
  if (address.includes(NEW_JOB) && !wasNewJob) await beginJob(page);
  await go(page, address);
  if (wasNewJob && !address.includes(NEW_JOB)) {
    await page.locator('ion-alert .alert-button').first().click();
    await settle(page);
  }
}

/**
 * A screen that finds nothing to show sends the user back, a moment after it has opened. One that opens
 * another below itself, such as the only form of a job, has not.
 */
export function isOpen(page: Page, address: string): boolean {
  const url = decodeURIComponent(page.url());
  return address
    .slice(0, -1)
    .split('//')
    .every((pane) => url.includes(pane));
}

async function beginJob(page: Page): Promise<void> {
  await go(page, '/(main:root//sidemenu:JobLists)');
  await page.locator('job-list-overview oxa-toolbar ion-button').last().click();
  await page.locator('create-job-dialog button').first().click();
  await page.locator('create-job').waitFor();
  await settle(page);
}

async function go(page: Page, address: string): Promise<void> {
  await page.evaluate((url) => {
    history.pushState(null, '', url);
    dispatchEvent(new PopStateEvent('popstate'));
  }, address);
  await settle(page);
}

/** Until nothing on the screen is on its way: no page, no dialog, no spinner. */
export async function settle(page: Page): Promise<void> {
  await page.waitForTimeout(100);
  await page
    .waitForFunction(
      () =>
        [...document.querySelectorAll('ion-router-outlet')].every(
          ({ children }) => [...children].filter((screen) => screen.checkVisibility()).length < 2,
        ) &&
        ![...document.querySelectorAll('ion-spinner, .overlay-hidden')].some((each) =>
          each.checkVisibility(),
        ),
      undefined,
      { timeout: 5000 },
    )
    .catch(() => console.log('Still busy:', page.url()));
}
