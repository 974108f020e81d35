import { Injectable } from '@angular/core';

/** A change that the server did not take, or that could not be sent. */
export interface Refusal {
  name?: string | null;
  changeType?: string;
  reason?: string;
}

/** What a run could not send; the user reads it at the run's end. */
@Injectable({ providedIn: 'root' })
export class RefusalReport {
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
}
