import { IndexedStore } from '../device/indexed-store';

const QUIET_AFTER = 500;
const LATEST_AFTER = 10_000;

/** The browser's database as bytes, kept between visits of the page. */
export class DatabaseImage {
  private readonly store = new IndexedStore('databases');
  private quietTimer?: ReturnType<typeof setTimeout>;
  private changedSince?: number;
  private exportBytes = () => Promise.resolve(new Uint8Array());

  constructor(private readonly name: string) {}

  load(): Promise<Uint8Array | undefined> {
    return this.store.get(this.name);
  }

  /** Saves what `exportBytes` gives whenever the database has come to rest, and when the page is left. */
  follow(exportBytes: () => Promise<Uint8Array<ArrayBuffer>>): void {
    this.exportBytes = exportBytes;
    const saveNow = () => void this.saveIfChanged();
    document.addEventListener('visibilitychange', () => document.hidden && saveNow());
    addEventListener('pagehide', saveNow);
  }

  /** Called after each change: one image serves a whole run of them. */
  changed(): void {
    const now = Date.now();
    this.changedSince ??= now;
    clearTimeout(this.quietTimer);
    const wait = Math.max(0, Math.min(QUIET_AFTER, this.changedSince + LATEST_AFTER - now));
    this.quietTimer = setTimeout(() => void this.saveIfChanged(), wait);
  }

  private async saveIfChanged(): Promise<void> {
    const since = this.changedSince;
    if (since === undefined) return;
    clearTimeout(this.quietTimer);
    this.changedSince = undefined;
    try {
      await this.store.set(this.name, await this.exportBytes());
    } catch (error) {
      // The next change saves it along, or the page when it is left.
      this.changedSince ??= since;
      throw error;
    }
  }
}
