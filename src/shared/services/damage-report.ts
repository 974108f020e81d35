import { Injectable } from '@angular/core';

/** The alert that shows them has room for so many. */
const MOST_LINES = 12;

/** What the server sent and the device could not read; the user reads of it at the run's end. */
@Injectable({ providedIn: 'root' })
export class DamageReport {
  private lines = new Set<string>();

  /** One line for the user. */
  add(line: string): void {
    this.lines.add(line);
  }

  /**
   * What `read` makes of each record. One for which it fails, or which lacks the guid that everything is stored by,
   * is left out and reported by its name; `kind` is what the user calls such a record.
   */
  readEach<R extends { guid?: string }, T>(
    records: readonly R[],
    kind: string | undefined,
    read: (record: R) => T,
  ): T[] {
    return records.flatMap((record) => {
      try {
        if (!record.guid) throw new Error('A record without a guid cannot be stored.');
        return [read(record)];
      } catch {
        this.add([kind, nameOf(record)].filter(Boolean).join(': '));
        return [];
      }
    });
  }

  /** Hands over what has come together since the last call; empty when all could be read. */
  takeText(): string {
    const lines = [...this.lines];
    this.lines.clear();
    const rest = lines.length - MOST_LINES;
    return [...lines.slice(0, MOST_LINES), ...(rest > 0 ? [`… + ${rest}`] : [])].join('\n');
  }
}

/** A damaged record may lack anything. Its own number and name come before those that it refers to. */
function nameOf(record: unknown): string {
  const texts = Object.entries(Object(record) as object).filter(([, value]) => value);
  const find = (key: RegExp) => texts.find(([name]) => key.test(name))?.[1] as unknown;
  const names = [find(/^(?!unit).*No$/), find(/name$/i)].filter(Boolean);
  return names.join(' - ') || String(find(/^guid$/) ?? '');
}
