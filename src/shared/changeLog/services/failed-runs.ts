import { Injectable, inject } from '@angular/core';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { InOrder } from '@/tools/in-order';

/** What can fail of a record, each counted by itself. */
type Kind = 'answer' | 'document' | 'fill' | 'picture' | 'silence' | 'upload';

/** In how many runs a record has failed. The app may be closed between them. */
@Injectable({ providedIn: 'root' })
export class FailedRuns {
  private readonly storage = inject(LocalStorageService);
  private readonly edits = new InOrder();

  /** Adds this run, and answers with their number. */
  count(kind: Kind, guid: string): Promise<number> {
    return this.edits.run(async () => {
      const runs = await this.storage.getFailedRuns();
      const key = `${guid} ${kind}`;
      const count = (runs[key] ?? 0) + 1;
      await this.storage.setFailedRuns({ ...runs, [key]: count });
      return count;
    });
  }

  async hasFailed(kind: Kind, guid: string): Promise<boolean> {
    return `${guid} ${kind}` in (await this.storage.getFailedRuns());
  }

  /** The record has arrived. */
  forget(guid: string): Promise<void> {
    return this.edits.run(async () => {
      const runs = Object.entries(await this.storage.getFailedRuns());
      const others = runs.filter(([key]) => !key.startsWith(guid));
      if (others.length < runs.length) {
        await this.storage.setFailedRuns(Object.fromEntries(others));
      }
    });
  }
}
