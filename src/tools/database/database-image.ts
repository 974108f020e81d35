import { IndexedStore } from '../device/indexed-store';

const QUIET_AFTER = 500;
const LATEST_AFTER = 10_000;

/** What is saved, and a text that differs from the database's own as soon as something has changed. */
interface Image {
  bytes: Uint8Array<ArrayBuffer>;
  state: string;
}

/** Gives nothing when the database is still in the state that was saved last. */
type TakeImage = (savedState: string | undefined) => Promise<Image | undefined>;

/** The browser's database as bytes, kept between visits of the page. */
export class DatabaseImage {
  private readonly store = new IndexedStore('databases');
  private quietTimer?: ReturnType<typeof setTimeout>;
  private changedSince?: number;
  private savedState?: string;
  private takeImage: TakeImage = async () => undefined;
  private isBusy = () => false;

  constructor(private readonly name: string) {}

  async load(): Promise<Uint8Array | undefined> {
    const image = await this.store.get<Blob | Uint8Array>(this.name);
    return image instanceof Blob ? new Uint8Array(await image.arrayBuffer()) : image;
  }

  /**
   * Saves an image whenever the database has come to rest after a change, and when the page is left.
   * Work that fills the database in steps is busy between them too.
   */
  follow(loadedState: string, takeImage: TakeImage, isBusy: () => boolean): void {
    this.savedState = loadedState;
    this.takeImage = takeImage;
    this.isBusy = isBusy;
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
    this.quietTimer = setTimeout(() => {
      if (wait > 0 && this.isBusy()) this.changed();
      else void this.saveIfChanged();
    }, wait);
  }

  private async saveIfChanged(): Promise<void> {
    const since = this.changedSince;
    if (since === undefined) return;
    clearTimeout(this.quietTimer);
    this.changedSince = undefined;
    try {
      const image = await this.takeImage(this.savedState);
      if (!image) return;
      // A browser reads a file faster than a value.
      await this.store.set(this.name, new Blob([image.bytes]));
      this.savedState = image.state;
    } catch (error) {
      // The next change saves it along, or the page when it is left.
      this.changedSince ??= since;
      throw error;
    }
  }
}
