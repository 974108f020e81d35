/*
 * Looks up what lies at the place in the route, lets the user choose a quantity and a destination,
 * and saves the movement. The choices live in `StockMovementService`, because unit and warehouse
 * are picked on pages of their own and have to outlast the way there and back. Outside a fleet the
 * unit is set on entry. After saving, the service is cleared and the user returns to the details
 * page.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonButton, IonContent, IonHeader, IonIcon, IonItem, IonLabel } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { helpCircleOutline } from 'ionicons/icons';
import { NumberInputComponent } from '@/shared/components/number-input.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { TypedNumberService } from '@/shared/services/typed-number.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import { StockAdjustmentService } from '../../services/stock-adjustment.service';
import { type MovementOrigin, StockMovementService } from '../../services/stock-movement.service';
import { OxaStockInfoHeaderComponent } from '../oxa-stock-info-header.component';
import { StockBaseComponent } from '../stock-component.base';
import { stockDetailsPath } from '../stock-details-path';

/** Sends some of an item from one place to a warehouse; in a fleet, also to one of another unit. */
@Component({
  selector: 'stock-movement',
  imports: [
    IonButton,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    NoNamePipe,
    NumberInputComponent,
    OxaStockInfoHeaderComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './stock-movement.component.html',
  styleUrl: './stock-movement.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockMovementComponent extends StockBaseComponent {
  protected readonly movements = inject(StockMovementService);
  private readonly adjustments = inject(StockAdjustmentService);
  private readonly settings = inject(GlobalSettingsBase);
  private readonly units = inject(UnitService);
  private readonly typedNumbers = inject(TypedNumberService);
  private readonly navigation = inject(NavigationService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);

  /** `null` once it is known that the item does not lie there any more. */
  protected readonly origin = signal<MovementOrigin | null | undefined>(undefined);
  protected readonly warehouse = computed(() => this.origin()?.itemWarehouse.warehouse);
  /**
   * Shapes the origin for the adjustment service. While the origin is unknown or gone, its
   * `undefined` or `null` is passed on unchanged.
   */
  protected readonly stockAdjust = computed(() => {
    const origin = this.origin();
    return origin && this.adjustments.buildStockAdjustmentObject(origin.itemWarehouse, origin.item);
  });
  protected readonly unitSelectionEnabled = signal(false);
  /**
   * Asks merely whether something was typed, not whether it is a number: a lone '-' passes here
   * and is refused when `onMoveItemClick` reads it.
   */
  protected readonly canSave = computed(
    () => !!this.movements.stockQuantity() && !!this.movements.destinationWarehouse(),
  );
  protected readonly help = helpCircleOutline;
  /**
   * Made from the route rather than from the origin, so the way back works even when the item no
   * longer lies there.
   */
  private readonly detailsPath = computed(() =>
    stockDetailsPath({
      objectGuid: this.itemGuid(),
      warehouseGuid: this.warehouseGuid(),
      itemLocationGuid: this.itemLocationGuid(),
    }),
  );

  /**
   * Shared by the taps on the save button, so that a second tap during a save does not write a
   * second movement.
   */
  private readonly taps = new OneAtATime();

  /**
   * Nothing is shown as origin until the licence, the origin and, outside a fleet, the unit are
   * known. `origin` is set last, and a place that was not found becomes `null` to tell it from one
   * still being read.
   */
  async ionViewWillEnter() {
    const license = await this.settings.getLicense();
    const places = [this.itemGuid(), this.warehouseGuid(), this.itemLocationGuid()] as const;
    const origin = await this.movements.initializeData(...places);
    this.unitSelectionEnabled.set(license?.fleetManagementRole === 'Fleet');
    if (!this.unitSelectionEnabled()) {
      // Without a fleet role the destination is the item's own unit. If the origin is gone there
      // is no unit guid to ask for, and the service gets `undefined`.
      this.movements.setSelectedUnit(await this.units.getUnitOrSelected(origin?.item.unitGuid));
    }
    this.origin.set(origin ?? null);
  }

  protected onUnitClick() {
    return this.navigation.NavigateForwardMain(`${this.BuildUrl()}/selectUnit`);
  }

  protected onWarehouseClick() {
    return this.navigation.NavigateForwardMain(`${this.BuildUrl()}/selectWarehouse`);
  }

  /**
   * Turns the typed text into a number, '3,5' into 3.5, and stops on text that cannot be read,
   * leaving the page and its entries as they are. Going back is part of the guarded work, so the
   * button stays blocked until the navigation is done. If saving fails, `goBack` is not reached
   * and the entries are kept.
   */
  protected onMoveItemClick(origin: MovementOrigin) {
    return this.taps.run(async () => {
      const quantity = this.typedNumbers.read(this.movements.stockQuantity());
      if (quantity === undefined) return;
      await this.movements.saveStockMovement(origin, quantity);
      await this.goBack();
    });
  }

  protected showHelpDescription() {
    const message = this.unitSelectionEnabled()
      ? 'Stock.HelpMessageMoveItemFleet'
      : 'Stock.HelpMessageMoveItem';
    this.alerts.translateTitleAndShow('Stock.MoveItem', this.translate.instant(message) as string);
  }

  /**
   * Clears the entries before leaving, so the next movement does not start with this quantity and
   * destination.
   */
  protected goBack() {
    this.movements.clearData();
    return this.navigation.NavigateMain(this.detailsPath());
  }

  private BuildUrl(): string {
    return `${this.detailsPath()}/stockMovement`;
  }
}
