import type { Installation } from '../../../sandbox/installation.ts';
import { listOfficeWork } from './office-work';

interface Entry {
  /** may: somebody has given it up or changed it as well, so it is in the office once or not at all. */
  state: 'must' | 'may' | 'not';
  /** The job that it belongs to, if any. */
  job: string;
  /** What it has taken the place of. */
  former: string[];
}

/** What was done, and where. Every amount and text is used once, so it can be found again. */
export class Ledger {
  private readonly entries = new Map<string, Entry>();
  private readonly contested = new Set<string>();
  private last = 0;

  nextAmount(): number {
    return Number((1 + ++this.last / 100).toFixed(2));
  }

  nextText(): string {
    return `text ${++this.last}.`;
  }

  nextPicture(): string {
    return `picture${++this.last}`;
  }

  add(value: string, job = ''): void {
    this.entries.set(value, { state: 'must', job, former: [] });
  }

  /** `before` and `after` are what the device showed before and after a deed. */
  book(job: string, before: readonly string[], after: readonly string[]): void {
    const gone = before.filter((value) => !after.includes(value));
    for (const value of gone) {
      const entry = this.entries.get(value);
      if (entry) entry.state = 'not';
    }
    const isContested = gone.some((value) => this.contested.has(value));
    for (const value of after) {
      if (before.includes(value) || this.entries.has(value)) continue;
      this.entries.set(value, { state: isContested ? 'may' : 'must', job, former: gone });
      if (isContested) this.contested.add(value);
    }
  }

  /** Somebody in the office changes the same, so the amounts of both come together. */
  contest(value: string): void {
    this.contested.add(value);
    this.giveUp([value]);
    for (const [later, { former }] of this.entries) {
      if (former.includes(value)) this.contest(later);
    }
  }

  giveUp(values: readonly string[]): void {
    for (const value of values) {
      const entry = this.entries.get(value);
      if (!entry || entry.state === 'may') continue;
      entry.state = 'may';
      this.giveUp(entry.former);
    }
  }

  giveUpJob(job: string): void {
    this.giveUp([...this.entries].flatMap(([value, entry]) => (entry.job === job ? value : [])));
  }

  /** Work on jobs that is neither in the office nor among what the device shows. */
  findLost(state: Installation, shown: readonly string[]): string[] {
    const known = new Set([...shown, ...listOfficeWork(state)]);
    return [...this.entries].flatMap(([value, entry]) =>
      entry.state === 'must' && entry.job && !known.has(value) ? `"${value}" is nowhere` : [],
    );
  }

  /** Once nothing waits any more. */
  compare(state: Installation): string[] {
    const found = listOfficeWork(state);
    return [...this.entries].flatMap(([value, { state, job }]) => {
      const times = found.filter((each) => each === value).length;
      const isRight = state === 'may' ? times <= 1 : times === (state === 'must' ? 1 : 0);
      return isRight ? [] : `The office has "${value}" ${times} times, job ${job || '-'}: ${state}`;
    });
  }
}
