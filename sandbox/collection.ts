import type { ServerRecord } from './records.ts';

/** Counts every change of any record, so that "since then" is one number. */
export class ChangeClock {
  now = 0;

  tick(): number {
    return ++this.now;
  }
}

/** The records of one kind. A removed record stays as a tombstone, so that devices hear of it. */
export class Collection<T extends ServerRecord = ServerRecord> {
  readonly name: string;
  private readonly clock: ChangeClock;
  private readonly rows = new Map<string, { record: T; changed: number }>();

  constructor(name: string, clock: ChangeClock) {
    this.name = name;
    this.clock = clock;
  }

  get size(): number {
    return this.rows.size;
  }

  put(record: T): T {
    this.rows.set(record.guid, { record, changed: this.clock.tick() });
    return record;
  }

  putAll(records: Iterable<T>) {
    for (const record of records) {
      this.put(record);
    }
  }

  /** Changes some fields; undefined when there is no such record. */
  change(guid: string, values: Partial<T>): T | undefined {
    const record = this.get(guid);
    return record && this.put({ ...record, ...values });
  }

  remove(guid: string) {
    const row = this.rows.get(guid);
    if (row && !row.record.deleted) {
      this.put({ ...row.record, deleted: true });
    }
  }

  get(guid: string | undefined | null): T | undefined {
    const record = guid ? this.rows.get(guid)?.record : undefined;
    return record?.deleted ? undefined : record;
  }

  find(test: (record: T) => boolean): T | undefined {
    for (const { record } of this.rows.values()) {
      if (!record.deleted && test(record)) {
        return record;
      }
    }
    return undefined;
  }

  all(test: (record: T) => boolean = () => true): T[] {
    const found: T[] = [];
    for (const { record } of this.rows.values()) {
      if (!record.deleted && test(record)) {
        found.push(record);
      }
    }
    return found;
  }

  /** Moment of the latest change of any record. */
  get now(): number {
    return this.clock.now;
  }

  /** 0 for a record that does not exist. */
  changedAt(guid: string | undefined | null): number {
    return (guid && this.rows.get(guid)?.changed) || 0;
  }

  /** Removed records included, and those of `besides` whether they changed or not. */
  changedSince(moment: number, besides?: ReadonlySet<string>): T[] {
    const found: T[] = [];
    for (const { record, changed } of this.rows.values()) {
      if (changed > moment || besides?.has(record.guid)) {
        found.push(record);
      }
    }
    return found;
  }
}
