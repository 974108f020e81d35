/** So many requests travel at once when everything is fetched ... */
const AT_ONCE = 4;
/**
 * ... and when only news is: on a ship each request takes its time, however small its answer. A phone holds no more
 * for it: all answers but the large ones wait in its memory for their turn, however few travel at once.
 */
const NEWS_AT_ONCE = 12;

/** The place of one request. */
interface Slot {
  /** The answer is there. One that has turned out small holds up no other. */
  leaveLine(isSmall?: boolean): void;
  /** The answer is stored, or will never be. */
  close(): void;
}

interface Waiting {
  isLarge: boolean;
  begin: (slot: Slot) => void;
}

/**
 * Lets requests of a run begin a few at a time: large answers first, since they decide how long a run takes
 * on a slow link, and then in their order. A large answer never travels with another, nor before the last one
 * is stored: a phone has room for one of them. What is new may be large as well, after months away: where it
 * would have to wait, the server tells meanwhile whether it is.
 */
export class RequestSlots {
  private free: number;
  private holdsLarge = false;
  private waiting: Waiting[] = [];

  constructor(private readonly fetchesEverything = false) {
    this.free = fetchesEverything ? AT_ONCE : NEWS_AT_ONCE;
  }

  take(isLarge: boolean, isNewsShort?: () => Promise<boolean>): Promise<Slot> {
    return new Promise((begin) => {
      const request = { isLarge, begin };
      this.waiting.push(request);
      // Together with those that are asked for in the same stroke.
      queueMicrotask(() => {
        this.serve();
        if (isNewsShort && !this.fetchesEverything) void this.measure(request, isNewsShort);
      });
    });
  }

  /** The question travels beside the others. Of a server that does not tell, much is expected. */
  private async measure(request: Waiting, isNewsShort: () => Promise<boolean>): Promise<void> {
    if (!this.waiting.includes(request)) return;
    request.isLarge = !(await isNewsShort().catch(() => false));
    this.serve();
  }

  private serve(): void {
    while (this.free > 0) {
      const next =
        this.waiting.find(({ isLarge }) => isLarge && !this.holdsLarge) ??
        this.waiting.find(({ isLarge }) => !isLarge);
      if (!next) return;
      this.waiting = this.waiting.filter((each) => each !== next);
      next.begin(this.open(next.isLarge));
    }
  }

  private open(isLarge: boolean): Slot {
    let isInLine = true;
    let holdsRoom = isLarge;
    this.free--;
    this.holdsLarge ||= isLarge;
    const leaveLine = (isSmall = false) => {
      if (isInLine) this.free++;
      isInLine = false;
      if (holdsRoom && isSmall) this.holdsLarge = holdsRoom = false;
      this.serve();
    };
    return { leaveLine, close: () => leaveLine(true) };
  }
}
