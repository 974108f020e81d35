/** So many requests travel at once. */
const AT_ONCE = 4;

interface Waiting {
  isLarge: boolean;
  begin: () => void;
}

/**
 * Lets requests of a run begin a few at a time: large answers first, since they decide how long a run takes
 * on a slow link, and then in their order. A large answer never travels with another, nor before the last one
 * is stored: a phone has room for one of them.
 */
export class RequestSlots {
  private free = AT_ONCE;
  private holdsLarge = false;
  private waiting: Waiting[] = [];

  take(isLarge: boolean): Promise<void> {
    return new Promise((begin) => {
      this.waiting.push({ isLarge, begin });
      // Together with those that are asked for in the same stroke.
      queueMicrotask(() => this.serve());
    });
  }

  /** The answer is there. */
  giveBack(): void {
    this.free++;
    this.serve();
  }

  /** The large answer is stored. */
  letNextLargeBegin(): void {
    this.holdsLarge = false;
    this.serve();
  }

  private serve(): void {
    while (this.free > 0) {
      const next =
        this.waiting.find(({ isLarge }) => isLarge && !this.holdsLarge) ??
        this.waiting.find(({ isLarge }) => !isLarge);
      if (!next) return;
      this.waiting = this.waiting.filter((each) => each !== next);
      this.free--;
      this.holdsLarge ||= next.isLarge;
      next.begin();
    }
  }
}
