import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

export interface ProgressUpdate {
  /** What is being done now. */
  message?: string;
  /** The listener shows this record's message, but does not count its `percentDone`. */
  largeStep?: boolean;
  total?: number;
  done?: number;
  percentDone?: number;
}

/** Carries the progress of the running synchronization step to the run dialog. */
@Injectable({ providedIn: 'root' })
export class ProgressService {
  readonly progress = new Subject<ProgressUpdate>();
  private label: Pick<ProgressUpdate, 'message' | 'largeStep'> = { largeStep: false };

  /** Every later `pushProgress` carries this message, until the next one is set. */
  setupPushProgressMethod(message?: string, largeStep = false) {
    this.label = { message, largeStep };
    this.progress.next({ message });
  }

  pushProgress(update: ProgressUpdate) {
    this.progress.next({ ...update, ...this.label });
  }
}
