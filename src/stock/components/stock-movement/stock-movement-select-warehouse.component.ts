/*
 * Offers the warehouses of the destination unit and stores the picked one in
 * `StockMovementService`. The unit must be known there before this page is entered, since it
 * decides what is read.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { WarehouseEntity } from '@/job/warehouse/model/warehouse.entity';
import { WarehouseService } from '@/job/warehouse/services/warehouse.service';
import { noName } from '@/tools/record-texts';
import { StockMovementService } from '../../services/stock-movement.service';
import { StockPickListComponent } from '../stock-pick-list/stock-pick-list.component';

/** The warehouse, in the chosen unit, to which an item goes. */
@Component({
  selector: 'stock-movement-select-warehouse',
  imports: [StockPickListComponent, TranslatePipe],
  template: `
    <stock-pick-list
      [choices]="choices()"
      [chosenGuid]="movements.destinationWarehouse()?.guid"
      [title]="'Stock.SelectWarehouse' | translate"
      (picked)="onChecked($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockMovementSelectWarehouseComponent {
  private readonly warehouseService = inject(WarehouseService);
  protected readonly movements = inject(StockMovementService);

  private readonly warehouses = signal<WarehouseEntity[] | undefined>(undefined);
  protected readonly choices = computed(() =>
    this.warehouses()?.map(({ guid, warehouseNo, name }) => ({
      guid,
      caption: noName(warehouseNo, name),
    })),
  );

  async ionViewWillEnter() {
    // Without a unit nothing is read: `warehouses` stays `undefined`, and the pick list shows no
    // rows.
    const unit = this.movements.destinationUnit();
    if (unit) this.warehouses.set(await this.warehouseService.getWarehousesOfUnit(unit.guid));
  }

  /**
   * The list knows only guids and captions, so the entity is looked up again here. A guid that is
   * not found would clear the destination, and `canSave` of the movement page would turn false.
   */
  protected onChecked(guid: string) {
    this.movements.destinationWarehouse.set(this.warehouses()?.find((each) => each.guid === guid));
  }
}
