import { NotStoredError } from '@/errors/not-stored-error';

/** A map in the browser's own database. Unlike `localStorage` it holds bytes and keys as they are. */
export class IndexedStore {
  private database?: Promise<IDBDatabase>;

  constructor(private readonly name: string) {}

  /** Private windows of some browsers have none. */
  async isUsable(): Promise<boolean> {
    try {
      await this.open();
      return true;
    } catch {
      return false;
    }
  }

  async get<T>(key: string): Promise<T | undefined> {
    return (await this.run('readonly', (values) => values.get(key))) as T | undefined;
  }

  async set(key: string, value: unknown): Promise<void> {
    try {
      await this.run('readwrite', (values) => values.put(value, key));
    } catch (error) {
      throw new NotStoredError(error);
    }
  }

  private async run(
    mode: IDBTransactionMode,
    start: (values: IDBObjectStore) => IDBRequest,
  ): Promise<unknown> {
    const transaction = (await this.open()).transaction('values', mode);
    const request = start(transaction.objectStore('values'));
    // A page that is being left does not live long enough for the browser to do it by itself.
    if (mode === 'readwrite') transaction.commit();
    await new Promise<void>((resolve, reject) => {
      transaction.oncomplete = () => resolve();
      transaction.onabort = () => reject(transaction.error ?? request.error);
    });
    return request.result;
  }

  private open(): Promise<IDBDatabase> {
    this.database ??= openDatabase(this.name, () => (this.database = undefined));
    return this.database;
  }
}

/** A browser may close the database while the page sleeps; the next use opens it again. */
function openDatabase(name: string, onGone: () => void): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open(name);
    opening.onupgradeneeded = () => opening.result.createObjectStore('values');
    opening.onsuccess = () => {
      opening.result.onclose = onGone;
      resolve(opening.result);
    };
    opening.onerror = () => {
      onGone();
      reject(opening.error);
    };
  });
}
