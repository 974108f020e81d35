/*
 * Reads the units on entry, offers them in a pick list and hands the picked one to
 * `StockMovementService`, where the movement page finds it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { StockMovementService } from '../../services/stock-movement.service';
import { StockPickListComponent } from '../stock-pick-list/stock-pick-list.component';

/** The unit to which an item goes. */
@Component({
  selector: 'stock-movement-select-unit',
  imports: [StockPickListComponent, TranslatePipe],
  template: `
    <stock-pick-list
      [choices]="choices()"
      [chosenGuid]="movements.destinationUnit()?.guid"
      [title]="'Stock.SelectUnit' | translate"
      (picked)="onChecked($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockMovementSelectUnitComponent {
  private readonly unitService = inject(UnitService);
  protected readonly movements = inject(StockMovementService);

  /**
   * Stays `undefined` until the units are read, which the pick list takes as "not known yet",
   * unlike an empty list.
   */
  private readonly units = signal<UnitEntity[] | undefined>(undefined);
  protected readonly choices = computed(() =>
    this.units()?.map(({ guid, noName }) => ({ guid, caption: noName })),
  );

  async ionViewWillEnter() {
    this.units.set(await this.unitService.getUnits());
  }

  /**
   * Both assertions hold because a guid can be picked only from `choices`, which are made from
   * these same units. The service gets the whole entity, not just its guid.
   */
  protected onChecked(guid: string) {
    this.movements.setSelectedUnit(this.units()!.find((unit) => unit.guid === guid)!);
  }
}
