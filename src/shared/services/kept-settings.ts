import { Injectable } from '@angular/core';

/**
 * What the settings cache has read. It stands apart from the cache so that the table services, on
 * which the cache itself is built, can have a record read anew after they have written it.
 */
@Injectable({ providedIn: 'root' })
export class KeptSettings {
  private readonly reads = new Map<string, Promise<unknown>>();

  /** Neither a missing record nor a failed read is kept. */
  async read<T>(name: string, load: () => Promise<T | undefined>): Promise<T | undefined> {
    const reading = (this.reads.get(name) as Promise<T | undefined> | undefined) ?? load();
    this.reads.set(name, reading);
    let record: T | undefined;
    try {
      return (record = await reading);
    } finally {
      if (!record && this.reads.get(name) === reading) this.reads.delete(name);
    }
  }

  reset(): void {
    this.reads.clear();
  }
}
