import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { groupBy } from '@/tools/values';
import type { ChangeType } from '../model/change-log.entity';

/** A change that the server did not take, or that could not be sent. */
interface Refusal {
  name?: string | null;
  changeType?: ChangeType | 'Form';
  reason?: string;
}

/** What a run could not send; the user reads it at the run's end. */
@Injectable({ providedIn: 'root' })
export class RefusalReport {
  private readonly translate = inject(TranslateService);
  private refusals: Refusal[] = [];

  add(refusal: Refusal): void {
    this.refusals.push(refusal);
  }

  /** Hands over what has come together since the last call. */
  take(): Refusal[] {
    const refusals = this.refusals;
    this.refusals = [];
    return refusals;
  }

  /** What waits for the next run, in the user's words, one paragraph for each reason; empty when all was sent. */
  takeText(): string {
    const refusals = this.take();
    this.refusals = refusals.filter(isLeftBehind);
    return this.describe(refusals.filter((refusal) => !isLeftBehind(refusal)));
  }

  /** The same of what no later run sends. To be taken after the others. */
  takeLeftBehindText(): string {
    return this.describe(this.take());
  }

  private describe(refusals: Refusal[]): string {
    const byReason = groupBy(refusals, 'reason');
    return [...byReason]
      .map(([reason, refusals]) => {
        const names = refusals.map(({ name, changeType }) =>
          [name, changeType && this.translate.instant(`ChangeType.${changeType}`)]
            .filter(Boolean)
            .join(': '),
        );
        return [...new Set(names), reason].filter(Boolean).join('\n');
      })
      .join('\n\n');
  }
}

const isLeftBehind = ({ changeType }: Refusal) => changeType === 'JobPicture';
