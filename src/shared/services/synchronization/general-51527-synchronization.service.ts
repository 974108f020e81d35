import { Injectable, inject } from '@angular/core';
import { LicenseService } from '@/shared/license/services/license.service';
import { General51523SynchronizationService } from './general-51523-synchronization.service';
import type { SynchronizationStep } from './synchronization-base';

/** These servers know user rights for stock and items, and the oldest app with which they work. */
@Injectable({ providedIn: 'root' })
export class General51527SynchronizationService extends General51523SynchronizationService {
  private readonly licenses = inject(LicenseService);

  /** The version is checked as soon as the user is logged in. */
  override async addBaseTasks(steps: SynchronizationStep[]): Promise<void> {
    steps.splice(1, 0, this.checkRequiredAppVersion());
  }

  override async addTasks(steps: SynchronizationStep[]): Promise<void> {
    if (this.userRights.haveStockUserRights() || this.userRights.haveItemUserRights()) {
      await super.addTasks(steps);
    }
  }

  checkRequiredAppVersion(): SynchronizationStep {
    return this.createFetchingStep('Synchronization.CheckRequiredAppVersion', () =>
      this.licenses.checkRequiredAppVersion(),
    );
  }
}
