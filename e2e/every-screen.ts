import { globSync, readFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import ts from 'typescript';
import type { Device, Sandbox } from './app.ts';

// Every screen that has an address, opened with records of the sample installation.

const LAST = 'SwitchUserPage';

interface Route {
  path: string;
  only?: string;
}

/** The records by which a path's parameters are filled in. A screen with a new parameter adds it here. */
function examples({ state }: Sandbox): Record<string, string | undefined> {
  const job = state.jobs.find(({ jobNo }) => jobNo === '1003');
  const firstOf = (kind: string) => state.collection(kind).all()[0]?.guid;
  const item = state.items.find(({ warehouses }) => warehouses[0]?.locationNo === null);
  return {
    jobGuid: job?.guid,
    jobListGuid: state.jobLists.find(({ name }) => name === 'Engine department')?.guid,
    jobHistoryGuid: job?.jobHistoryGuid ?? firstOf('jobHistories'),
    componentGuid: job?.componentGuid,
    parentComponentGuid: firstOf('components'),
    counterGuid: firstOf('counters'),
    measurementGuid: firstOf('measurements'),
    itemGuid: item?.guid,
    warehouseGuid: item?.warehouses[0].guidForReferencedObject,
    itemLocationGuid: 'null',
    CacheKey: '1',
    IsReadOnly: 'false',
  };
}

/** The addresses within the app, by the path that its route table has for them. */
export function everyScreen({ size, sandbox }: Device): Map<string, string> {
  const values = examples(sandbox);
  const isPhone = !/tablet|pad/i.test(size);
  const addresses = new Map<string, string>();
  for (const { path, only } of readRoutes()) {
    if (only === 'detail') continue;
    const unknown = [...path.matchAll(/:(\w+)/g)].filter(([, name]) => !values[name]);
    if (unknown.length > 0) {
      console.log(`No example for ${unknown.join(', ')} of ${path}`);
      continue;
    }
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

/** Opens an address as the browser's history does, without loading the app anew. */
export async function openScreen(page: Page, address: string): Promise<void> {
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

/** Reads the app's own tables: a screen that is added there is looked at here. */
function readRoutes(): Route[] {
  // This one logs the user off.
  return globSync('src/app/*routes.ts')
    .flatMap(readScreens)
    .sort((one, other) => +(one.path === LAST) - +(other.path === LAST));
}

function readScreens(file: string): Route[] {
  const source = ts.createSourceFile(file, readFileSync(file, 'utf8'), ts.ScriptTarget.Latest);
  const routes: Route[] = [];
  const visit = (node: ts.Node) => {
    if (ts.isObjectLiteralExpression(node)) {
      const texts = Object.fromEntries(
        node.properties.flatMap((each) =>
          ts.isPropertyAssignment(each) && ts.isStringLiteral(each.initializer)
            ? [[each.name.getText(source), each.initializer.text]]
            : [],
        ),
      );
      const isScreen = node.properties.some((each) => each.name?.getText(source) === 'load');
      if (isScreen && texts.path) routes.push({ path: texts.path, only: texts.only });
    }
    ts.forEachChild(node, visit);
  };
  visit(source);
  return routes;
}
