import { Injectable } from '@angular/core';
import { GeneralSynchronizationService } from './general-synchronization.service';
import type { SynchronizationStep } from './synchronization-base';

/** These servers deliver the warehouses of all units at once. */
@Injectable({ providedIn: 'root' })
export class General51523SynchronizationService extends GeneralSynchronizationService {
  override retrieveWarehouses(): SynchronizationStep {
    return this.retrieve(
      'Synchronization.RetrievingWarehouses',
      'Warehouses',
      async (request, onFetched) => {
        await this.warehouses.searchAcrossUnitsAndConfirm(request, false, false, onFetched);
        await this.warehouses.cleanupDataMarkedForDeletion();
      },
    );
  }
}
