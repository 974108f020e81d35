import { Injectable } from '@angular/core';
import { GeneralSynchronizationService } from './general-synchronization.service';
import type { SynchronizationStep } from './synchronization-base';

/**
 * These servers deliver the warehouses of all units at once. They always come whole: in a unit that the user has
 * only just got nothing may have changed.
 */
@Injectable({ providedIn: 'root' })
export class General51523SynchronizationService extends GeneralSynchronizationService {
  override retrieveWarehouses(): SynchronizationStep {
    return this.retrieve(
      'Synchronization.RetrievingWarehouses',
      'Warehouses',
      async (request, onFetched) => {
        await this.warehouses.searchAcrossUnitsAndConfirm(request, false, true, onFetched);
        await this.warehouses.cleanupDataMarkedForDeletion();
      },
    );
  }
}
