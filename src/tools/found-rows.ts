import { signal } from '@angular/core';

/** So many records are read together: more than any screen shows. */
const PAGE = 100;

/** What a long list shows: an array, or the hits of a search. */
export interface Rows<Row> {
  readonly length: number;
  at(index: number): Row | undefined;
}

/** The hits of a search, in their order. Of thousands, only those that come into view are read. */
export class FoundRows<Row extends { guid?: string }> implements Rows<Row> {
  private readonly rows = signal<ReadonlyMap<string | undefined, Row>>(new Map());
  private readonly pages = new Map<number, Promise<void>>();

  constructor(
    readonly guids: readonly string[],
    /** Answers the records in any order. */
    private readonly read: (guids: readonly string[]) => Promise<readonly Row[]>,
  ) {}

  get length(): number {
    return this.guids.length;
  }

  /** Asking for a record that has not been read yet begins to read it; a template then asks again. */
  at(index: number): Row | undefined {
    const page = Math.floor(index / PAGE);
    // A template may not change what it reads.
    if (!this.pages.has(page)) queueMicrotask(() => void this.readPage(page));
    return this.get(this.guids[index]);
  }

  /** Nothing while it has not been read. */
  get(guid: string | undefined): Row | undefined {
    return this.rows().get(guid);
  }

  /** With the records that a screen shows first, or with so many as it has shown before. */
  async withFirst(count = PAGE): Promise<this> {
    for (let start = 0; start < count; start += PAGE) await this.readPage(start / PAGE);
    return this;
  }

  /** As many of the first `count` as have been read. */
  first(count: number): Row[] {
    return this.guids.slice(0, count).flatMap((guid) => this.get(guid) ?? []);
  }

  async readAll(): Promise<Row[]> {
    await this.withFirst(this.length);
    return this.first(this.length);
  }

  /** Shows the new state of a record that has changed. */
  replace(row: Row): void {
    if (this.get(row.guid)) this.rows.update((rows) => new Map(rows).set(row.guid, row));
  }

  /** The same hits with other records, made of these as they are read. */
  convert<Other extends { guid?: string }>(
    convert: (rows: readonly Row[]) => Promise<readonly Other[]>,
  ): FoundRows<Other> {
    return new FoundRows(this.guids, async (guids) => convert(await this.read(guids)));
  }

  private readPage(page: number): Promise<void> {
    const isUnderWay = this.pages.get(page);
    if (isUnderWay) return isUnderWay;
    const reading = this.readGuids(this.guids.slice(page * PAGE, (page + 1) * PAGE));
    this.pages.set(page, reading);
    return reading;
  }

  private async readGuids(guids: readonly string[]): Promise<void> {
    if (guids.length === 0) return;
    const found = await this.read(guids);
    this.rows.update((rows) => new Map([...rows, ...found.map((row) => [row.guid, row] as const)]));
  }
}

/** For what needs all the records, such as a map. */
export async function readAll<Row extends { guid?: string }>(
  rows: Rows<Row>,
): Promise<readonly Row[]> {
  return rows instanceof FoundRows ? rows.readAll() : (rows as readonly Row[]);
}
