/*
 * Loads an item with its places when the page is entered and puts the result into signals for the
 * template. The list the user came from lives in `StockService`, which also learns of each
 * adjustment and of each row opened from here; on a phone the page uses that list to step to the
 * neighbouring rows. Moving an item leads on to the movement page, whose entries are held in
 * `StockMovementService`.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import {
  IonButton,
  IonButtons,
  IonContent,
  IonFooter,
  IonHeader,
  IonIcon,
  IonToolbar,
  PopoverController,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowBack, arrowForward } from 'ionicons/icons';
import type { ItemWarehouseEntity } from '@/job/item/model/item-warehouse.entity';
import type { ItemEntity } from '@/job/item/model/item.entity';
import { ItemService } from '@/job/item/services/item.service';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { NavigationService } from '@/tools/navigation.service';
import type { StockListObject } from '../../model/stock-list-object';
import { StockMovementService } from '../../services/stock-movement.service';
import { getWarehouseList } from '../../services/stock-place';
import { StockService } from '../../services/stock.service';
import { MoveItemPopover } from '../move-item.popover';
import { StockAdjustmentCardComponent } from '../stock-adjustment-card/stock-adjustment-card.component';
import { StockBaseComponent } from '../stock-component.base';
import { stockDetailsPath } from '../stock-details-path';

/** The stock of an item, place by place. */
@Component({
  selector: 'stock-details',
  imports: [
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonToolbar,
    NoNamePipe,
    StockAdjustmentCardComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './stock-details.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockDetailsComponent extends StockBaseComponent {
  private readonly items = inject(ItemService);
  private readonly stock = inject(StockService);
  private readonly movements = inject(StockMovementService);
  private readonly settings = inject(GlobalSettingsBase);
  private readonly navigation = inject(NavigationService);
  private readonly popovers = inject(PopoverController);

  /** `null` once it is known that there is no such item any more. */
  protected readonly item = signal<ItemEntity | null | undefined>(undefined);
  protected readonly lines = signal<ItemWarehouseEntity[]>([]);
  protected readonly descriptionMandatory = signal(false);
  /**
   * Has to be the very object that stands in `itemList`, because `getNeighbour` looks it up by
   * identity; an equal copy would have no neighbours.
   */
  private readonly selectedItem = signal<StockListObject | undefined>(undefined);
  protected readonly previous = computed(() => this.getNeighbour(-1));
  protected readonly next = computed(() => this.getNeighbour(1));
  protected readonly icons = { previous: arrowBack, next: arrowForward };

  /**
   * Drops what was entered for an earlier movement, so that it cannot turn up for another item.
   */
  constructor() {
    super();
    this.movements.clearData();
  }

  /**
   * Reads everything first and sets the signals afterwards without a pause between them, so the
   * template does not see the new item beside old lines or an old description rule.
   */
  async ionViewWillEnter() {
    const selected = await this.stock.selectItem(
      this.itemGuid(),
      this.warehouseGuid(),
      this.itemLocationGuid(),
    );
    const item = await this.items.getItemWithWarehouses(this.itemGuid());
    // Asks for the options of the unit that owns the item, which need not be the unit chosen at
    // the moment.
    const { sparePartTextOnStockAdjustments } = await this.settings.getOptions(item?.unitGuid);
    const isFoundFromTop = this.stock.position.breadcrumbObjects.length === 0;
    const place = { warehouseGuid: this.warehouseGuid(), locationNo: selected?.locationNo };
    // A missing option counts as not mandatory.
    this.descriptionMandatory.set(sparePartTextOnStockAdjustments === true);
    this.lines.set(getWarehouseList(item?.warehouses ?? [], place, isFoundFromTop));
    this.selectedItem.set(selected);
    this.item.set(item ?? null);
  }

  protected onAdjusted(line: ItemWarehouseEntity, stock: number) {
    this.stock.showNewStock(line, stock);
  }

  protected async showPopover(event: Event, item: ItemEntity, line: ItemWarehouseEntity) {
    if (!(await MoveItemPopover.show(this.popovers, event))) return;
    // The path is built from the line whose menu was opened, not from the route: the page lists
    // several places, and the route names just one.
    const path = stockDetailsPath(this.stock.select(item, line));
    await this.navigation.NavigateMain(`${path}/stockMovement`);
  }

  protected goTo(row: StockListObject) {
    // The row is handed to the service before the page changes, so it is known which of the rows
    // was meant.
    this.stock.selectedItem = row;
    return this.navigation.NavigateMain(stockDetailsPath(row));
  }

  protected goBack() {
    this.stock.skipClear = true;
    return this.navigation.NavigateMain('Stock');
  }

  /** Hits of a search have nothing in common but its text. */
  private getNeighbour(distance: number): StockListObject | undefined {
    const selected = this.selectedItem();
    if (!this.isPhone || !selected || selected.searchValue) return undefined;
    // With three rows and the first one selected, the previous index is -1, which yields
    // `undefined`, and the next is 1. A row that is not in the list has to be caught: its place of
    // -1 plus 1 would offer the first row as the next one.
    const place = this.stock.itemList.indexOf(selected);
    return place < 0 ? undefined : this.stock.itemList[place + distance];
  }
}
