import { Injectable, inject } from '@angular/core';
import { ItemLocationService } from '@/stock/services/item-location.service';
import { StockSubmitService } from '@/stock/services/stock-submit.service';
import {
  type AreaSynchronizer,
  SynchronizationBase,
  type SynchronizationStep,
} from './synchronization-base';

const KNOWN_SINCE = '5.15.23';

/** The stock's share of a run. Warehouses and items, which jobs use as well, come with the general steps. */
@Injectable({ providedIn: 'root' })
export class StockSynchronizationService extends SynchronizationBase implements AreaSynchronizer {
  private readonly itemLocations = inject(ItemLocationService);
  private readonly submits = inject(StockSubmitService);

  async addSubmitTasks(steps: SynchronizationStep[]): Promise<void> {
    if (await this.settings.serverReaches(KNOWN_SINCE)) {
      steps.push(this.submitStockAdjustment(), this.submitStockMovements());
    }
  }

  async addTasks(steps: SynchronizationStep[]): Promise<void> {
    if (await this.settings.serverReaches(KNOWN_SINCE)) steps.push(this.retrieveItemLocations());
  }

  retrieveItemLocations(): SynchronizationStep {
    const locations = this.translate.instant('Stock.Location');
    return this.retrieveForUnit(
      'Synchronization.RetrievingItemLocation',
      locations,
      this.itemLocations,
    );
  }

  submitStockAdjustment(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingStockAdjustment', () =>
      this.submits.submitStockAdjustment(),
    );
  }

  submitStockMovements(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingStockMovement', () =>
      this.submits.submitStockMovements(),
    );
  }
}
