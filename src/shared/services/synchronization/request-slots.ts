/** So many requests travel at once. */
const AT_ONCE = 4;

/** The place of one request. */
export interface Slot {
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
 * is stored: a phone has room for one of them.
 */
export class RequestSlots {
  private free = AT_ONCE;
  private holdsLarge = false;
  private waiting: Waiting[] = [];

  take(isLarge: boolean): Promise<Slot> {
    return new Promise((begin) => {
      this.waiting.push({ isLarge, begin });
      // Together with those that are asked for in the same stroke.
      queueMicrotask(() => this.serve());
    });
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
