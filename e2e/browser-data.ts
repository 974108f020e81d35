import type { Page } from 'playwright-core';
import initSqlJs from 'sql.js';

/** The app's own database, as the browser keeps it. */
export const DATABASE = { store: 'databases', key: 'VivorErUdo' };

/** A page of the same origin on which the app does not run: nobody else writes meanwhile. */
const QUIET_PAGE = '/assets/i18n/en.json';

/** Until the text is where a reload of the page finds it. */
export async function browserKeeps(page: Page, text: string): Promise<void> {
  await page.evaluate(
    async ([name, key, text]) => {
      const read = () =>
        new Promise<Blob | undefined>((resolve, reject) => {
          const opening = indexedDB.open(name);
          opening.onerror = () => reject(opening.error);
          opening.onsuccess = () => {
            const found = opening.result.transaction('values').objectStore('values').get(key);
            found.onsuccess = () => resolve(found.result as Blob);
          };
        });
      while (!(await (await read())?.text())?.includes(text)) {
        await new Promise((resolve) => setTimeout(resolve, 100));
      }
    },
    [DATABASE.store, DATABASE.key, text],
  );
}

/** Leaves the app, as by closing it, and puts a value into one of its stores. */
export async function overwrite(
  page: Page,
  { store, key }: { store: string; key: string },
  value: unknown,
): Promise<void> {
  await leave(page);
  await page.evaluate(
    ([name, key, value]) =>
      new Promise<void>((resolve, reject) => {
        const opening = indexedDB.open(name as string);
        opening.onerror = () => reject(opening.error);
        opening.onsuccess = () => {
          const change = opening.result.transaction('values', 'readwrite');
          change.objectStore('values').put(value, key as string);
          change.oncomplete = () => resolve();
          change.onerror = () => reject(change.error);
        };
      }),
    [store, key, value],
  );
}

/** Leaves the app and reads all that it has left behind in the browser. */
export async function readBrowserData(page: Page) {
  await leave(page);
  const entries = await page.evaluate(async () => {
    const done = <T>(request: IDBRequest<T>) =>
      new Promise<T>((resolve, reject) => {
        request.onsuccess = () => resolve(request.result);
        request.onerror = () => reject(request.error);
      });
    const found: [string, string, unknown][] = Object.entries(localStorage).map(([key, value]) => [
      'localStorage',
      key,
      value,
    ]);
    for (const { name } of await indexedDB.databases()) {
      const opened = await done(indexedDB.open(name!));
      for (const store of opened.objectStoreNames) {
        const values = opened.transaction(store).objectStore(store);
        const [keys, all] = await Promise.all([done(values.getAllKeys()), done(values.getAll())]);
        keys.forEach((key, at) => found.push([name!, String(key), all[at]]));
      }
    }
    const readable = async (value: unknown) =>
      value instanceof Blob
        ? [...new Uint8Array(await value.arrayBuffer())]
        : (JSON.stringify(value) ?? '');
    return Promise.all(
      found.map(async ([store, key, value]) => [store, key, await readable(value)] as const),
    );
  });
  const image = entries.find(([store, key]) => store === DATABASE.store && key === DATABASE.key);
  const engine = await initSqlJs();
  const database = new engine.Database(image && Uint8Array.from(image[2] as number[]));
  return {
    /** Everything as one text, bytes as they are. */
    text: entries
      .map(([, key, value]) => `${key}=${typeof value === 'string' ? value : Buffer.from(value)}`)
      .join('\n'),
    count: (table: string) =>
      Number(database.exec(`SELECT count(*) FROM "${table}"`)[0].values[0][0]),
  };
}

async function leave(page: Page): Promise<void> {
  const url = new URL(QUIET_PAGE, page.url());
  await page.goto(String(url));
}
