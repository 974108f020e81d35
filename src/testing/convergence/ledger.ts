import type { Installation } from '../../../sandbox/installation.ts';
import { groupBy } from '@/tools/values';
import { without } from '../played-day';
import { listOfficeWork } from './office-work';

interface Entry {
  value: string;
  /** may: given up after the office may have taken it, or changed there as well. */
  state: 'must' | 'may' | 'not';
  /** The job that it belongs to, if any. */
  job: string;
  /** What it has taken the place of. */
  former: readonly string[];
  isColleagues?: boolean;
}

/** A real day has the same hours on many jobs. The sample data has nothing of it. */
const USUAL_AMOUNT = 8.25;

/** What was done, and where. */
export class Ledger {
  private readonly entries: Entry[] = [];
  /** What somebody in the office changes as well, so that the amounts of both come together. */
  private readonly contested = new Set<string>();
  private last = 0;

  /** It is used once, so it can be found again. */
  nextAmount(): number {
    return Number((1 + ++this.last / 100).toFixed(2));
  }

  /** Every other time one that was there before. */
  nextUsualAmount(): number {
    const amount = this.nextAmount();
    return this.last % 2 ? USUAL_AMOUNT : amount;
  }

  nextText(): string {
    return `text ${++this.last}.`;
  }

  nextPicture(): string {
    return `picture${++this.last}`;
  }

  add(value: string, job = ''): void {
    this.entries.push({ value, state: 'must', job, former: [] });
  }

  addOfColleague(value: string, job: string): void {
    this.entries.push({ value, state: 'must', job, former: [], isColleagues: true });
  }

  /** `before` and `after` are what the device showed before and after a deed. */
  book(job: string, before: readonly string[], after: readonly string[]): void {
    const former = without(before, after);
    for (const value of former) {
      const entry = this.find(value, job);
      if (entry) entry.state = 'not';
    }
    const isContested = former.some((value) => this.isContested({ job, value }));
    for (const value of without(after, before)) {
      // A run may bring a colleague's work meanwhile.
      if (this.find(value, job)?.isColleagues) continue;
      const state = isContested ? 'may' : 'must';
      this.entries.push({ value, state, job, former });
      if (isContested) this.contested.add(`${job} ${value}`);
    }
  }

  /** A thing has one position: the last one counts. */
  move(thing: string, value: string): void {
    this.book(thing, this.listOf(thing), [value]);
  }

  /** Of work that the user deletes nothing may reach the office, unless it may be there already. */
  delete(values: readonly string[], isInDoubt: boolean, job?: string): void {
    for (const value of values) {
      const entry = this.find(value, job);
      if (!entry || entry.isColleagues) continue;
      const isOpen = isInDoubt || entry.state === 'may' || this.isContested(entry);
      entry.state = isOpen ? 'may' : 'not';
      if (isInDoubt) this.doubt(this.listFormer(entry));
    }
  }

  /** What a deleted change had taken the place of counts again. */
  restore(values: readonly string[], isInDoubt: boolean, job: string): void {
    for (const value of values) {
      const entry = this.entries.findLast((each) => each.value === value && each.job === job);
      if (entry?.state !== 'not') continue;
      entry.state = isInDoubt || this.isContested(entry) ? 'may' : 'must';
    }
  }

  contest(value: string, job: string): void {
    const name = `${job} ${value}`;
    if (this.contested.has(name)) return;
    this.contested.add(name);
    const ofJob = this.entries.filter((entry) => entry.job === job);
    this.doubt(ofJob.filter((entry) => entry.value === value));
    for (const { former, value: later } of ofJob) {
      if (former.includes(value)) this.contest(later, job);
    }
  }

  giveUp(values: readonly string[]): void {
    this.doubt(this.entries.filter(({ value }) => values.includes(value)));
  }

  giveUpJob(job: string): void {
    this.doubt(this.entries.filter((entry) => entry.job === job));
  }

  /** Work on jobs that is neither in the office nor among what the device shows. */
  findLost(state: Installation, shown: readonly string[]): string[] {
    const ofJobs = this.entries.filter((entry) => entry.state === 'must' && entry.job);
    const values = ofJobs.map(({ value }) => value);
    const lost = without(values, [...shown, ...listOfficeWork(state)]);
    return lost.map((value) => `"${value}" is nowhere`);
  }

  /** Once nothing waits any more. */
  compare(state: Installation): string[] {
    const found = listOfficeWork(state);
    return [...groupBy(this.entries, 'value')].flatMap(([value, entries]) => {
      const least = entries.filter(({ state }) => state === 'must').length;
      const most = entries.filter(({ state }) => state !== 'not').length;
      const times = found.filter((each) => each === value).length;
      if (times >= least && times <= most) return [];
      const jobs = entries.map(({ job, state }) => `${job || '-'}: ${state}`).join(', ');
      return `The office has "${value}" ${times} times, not ${least} to ${most} (${jobs})`;
    });
  }

  private listOf(job: string): string[] {
    return this.entries.flatMap((entry) =>
      entry.job === job && entry.state !== 'not' ? entry.value : [],
    );
  }

  private isContested({ job, value }: Pick<Entry, 'job' | 'value'>): boolean {
    return this.contested.has(`${job} ${value}`);
  }

  private listFormer({ job, former }: Entry): Entry[] {
    return this.entries.filter((entry) => entry.job === job && former.includes(entry.value));
  }

  /** Of several that are alike, the one that is surely there. */
  private find(value: string, job?: string): Entry | undefined {
    const alike = this.entries.filter(
      (entry) =>
        entry.value === value && entry.state !== 'not' && (job === undefined || entry.job === job),
    );
    return alike.find(({ state }) => state === 'must') ?? alike[0];
  }

  private doubt(entries: readonly Entry[]): void {
    for (const entry of entries) {
      if (entry.state === 'may') continue;
      entry.state = 'may';
      this.doubt(this.listFormer(entry));
    }
  }
}
