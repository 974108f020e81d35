import { Injectable } from '@angular/core';

/**
 * A large answer that two steps of a run need. It holds until anything is sent, is handed over once, and is
 * let go at the run's end.
 */
@Injectable({ providedIn: 'root' })
export class KeptAnswer {
  private kept?: { answer: unknown; unitNo: string | null | undefined };

  keep(answer: unknown, unitNo: string | null | undefined): void {
    this.kept = { answer, unitNo };
  }

  take(unitNo: string | null | undefined): unknown {
    const { kept } = this;
    this.kept = undefined;
    return kept?.unitNo === unitNo ? kept?.answer : undefined;
  }

  forget(): void {
    this.kept = undefined;
  }
}
