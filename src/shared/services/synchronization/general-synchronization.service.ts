import { Injectable, inject } from '@angular/core';
import { ItemService } from '@/job/item/services/item.service';
import { WarehouseService } from '@/job/warehouse/services/warehouse.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { StockAdjustmentService } from '@/stock/services/stock-adjustment.service';
import { SynchronizationBase, type SynchronizationStep } from './synchronization-base';

/** Warehouses and items, which jobs, registrations and the stock all read. */
@Injectable({ providedIn: 'root' })
export class GeneralSynchronizationService extends SynchronizationBase {
  protected readonly items = inject(ItemService);
  protected readonly warehouses = inject(WarehouseService);
  protected readonly userRights = inject(UserRightService);
  private readonly stock = inject(StockAdjustmentService);

  /** Takes the steps of the connection phase. */
  async addBaseTasks(_steps: SynchronizationStep[]): Promise<void> {}

  async addTasks(steps: SynchronizationStep[]): Promise<void> {
    steps.push(this.retrieveWarehouses(), this.retrieveItems());
  }

  retrieveWarehouses(): SynchronizationStep {
    return this.retrieveForUnit(
      'Synchronization.RetrievingWarehouses',
      'Warehouses',
      this.warehouses,
    );
  }

  retrieveItems(): SynchronizationStep {
    const items = this.translate.instant('Item.Items');
    return this.retrieveForUnit('Synchronization.RetrievingItems', items, this.items, {
      includeSubObjects: true,
      isLarge: true,
      beforeStored: (received) => this.stock.addWaiting(received),
    });
  }
}
