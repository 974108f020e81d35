import { Injectable, inject } from '@angular/core';
import { NotStoredError } from '@/errors/not-stored-error';
import { AlertService } from './alert.service';

/** Whoever goes on working on a full device must read that nothing of it is kept. */
@Injectable({ providedIn: 'root' })
export class StorageFailureService {
  private readonly alerts = inject(AlertService);

  /** A failure that somebody has caught is told where that happened. */
  watch(): void {
    addEventListener('unhandledrejection', ({ reason }) => {
      if (reason instanceof NotStoredError) {
        this.alerts.showError(this.alerts.describeFailure(reason));
      }
    });
  }
}
