import { signal } from '@angular/core';
import type { Rows } from '@/tools/found-rows';
import { LatestLoad } from '@/tools/latest-load';

/** A search of a screen: what was asked for and what it found. Superseded answers are dropped. */
export class SearchHits<Row extends { guid: string }, Hits extends Rows<Row> = readonly Row[]> {
  /** Nothing until the first search has answered. */
  readonly hits = signal<Hits | undefined>(undefined);
  /** Empty while there is no search. */
  readonly text = signal('');
  /** The text is a scanned code. */
  readonly isQr = signal(false);
  readonly searching = signal(false);

  private readonly searches = new LatestLoad();

  constructor(private readonly find: (text: string, isQr: boolean) => Promise<Hits>) {}

  /** The hits of the former text stay until the new ones are there. An empty text ends the search. */
  async search(text: string, isQr = false): Promise<void> {
    return text ? this.run(text, isQr) : this.clear();
  }

  /** The user asks for the hits with the Enter key: in an empty box that is all that there is to find. */
  submit(text: string): Promise<void> {
    return this.run(text, false);
  }

  listAll(): Promise<void> {
    return this.run('', false);
  }

  clear(): void {
    this.searches.cancel();
    this.text.set('');
    this.isQr.set(false);
    this.show(undefined);
  }

  /** After a refresh the same text may find other records. */
  repeat(): Promise<void> {
    const isAll = this.text() === '' && this.hits() !== undefined;
    return isAll ? this.listAll() : this.search(this.text(), this.isQr());
  }

  private async run(text: string, isQr: boolean): Promise<void> {
    this.text.set(text);
    this.isQr.set(isQr);
    this.searching.set(true);
    try {
      await this.searches.run(
        () => this.find(text, isQr),
        (hits) => this.show(hits),
      );
    } catch (error) {
      this.show(undefined);
      throw error;
    }
  }

  private show(hits: Hits | undefined): void {
    this.hits.set(hits);
    this.searching.set(false);
  }
}

/** The same rows, with the new state of one record in the place of its old one. */
export function replaceRow<Row extends { guid: string }>(rows: readonly Row[], row: Row): Row[] {
  return rows.map((old) => (old.guid === row.guid ? row : old));
}
