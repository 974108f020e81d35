import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

export interface ProgressUpdate {
  /** What is being done now. */
  message?: string;
  /** How far the running step is. */
  percentDone?: number;
}

/** Carries the progress of the running synchronization step to the run dialog. */
@Injectable({ providedIn: 'root' })
export class ProgressService {
  readonly progress = new Subject<ProgressUpdate>();
  private message?: string;

  /** Every later `pushProgress` carries this message, until the next one is set. */
  setupPushProgressMethod(message?: string) {
    this.message = message;
    this.progress.next({ message });
  }

  pushProgress(update: ProgressUpdate) {
    this.progress.next({ ...update, message: this.message });
  }
}
