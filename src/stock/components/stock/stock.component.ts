import { DecimalPipe, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import {
  IonHeader,
  IonIcon,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonSegment,
  IonSegmentButton,
  IonSpinner,
  MenuController,
  ModalController,
  type SegmentCustomEvent,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { LeftPanelFooterComponent } from '@/shared/components/left-panel-footer.component';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import { SynchronizationType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { LatestLoad } from '@/tools/latest-load';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { StockListObject } from '../../model/stock-list-object';
import { type StockPosition, StockService, type StockView } from '../../services/stock.service';
import { stockDetailsPath } from '../stock-details-path';

/** The way through warehouses and locations to the items, step by step or by a search. */
@Component({
  selector: 'stock',
  imports: [
    DecimalPipe,
    IonHeader,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonSegment,
    IonSegmentButton,
    IonSpinner,
    LeftPanelFooterComponent,
    NgTemplateOutlet,
    OxaSearchBarComponent,
    RowOfDirective,
    ToolbarComponent,
    TranslatePipe,
    VirtualListComponent,
  ],
  templateUrl: './stock.component.html',
  styleUrl: './stock.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockComponent {
  private readonly stock = inject(StockService);
  private readonly navigation = inject(NavigationService);
  private readonly menu = inject(MenuController);
  private readonly modals = inject(ModalController);

  protected readonly listView = signal<StockView>('stocks');
  protected readonly position = signal<StockPosition>(this.stock.position);
  /** Nothing until a place has been read. */
  protected readonly stockListObjects = signal<readonly StockListObject[] | undefined>(undefined);
  protected readonly currentSloGuid = signal<string | undefined>(undefined);

  protected readonly getBreadcrumbString = computed(() =>
    this.position()
      .breadcrumbObjects.map(({ noName }) => noName)
      .join(' / '),
  );
  protected readonly warehouseNo = computed(
    () => this.position().breadcrumbObjects.find(({ isWarehouse }) => isWarehouse)?.objectNo,
  );
  protected readonly showBack = computed(
    () => this.getBreadcrumbString() !== '' || this.position().isBackAtSearch === true,
  );
  protected readonly getNoRecordsMessage = computed(() => {
    const { breadcrumbObjects, text } = this.position();
    if (text) return 'General.NoSearchResults';
    if (breadcrumbObjects.at(-1)?.isItemLocation) return 'Stock.ItemLocationEmpty';
    const hasNoFavorites = this.listView() === 'favorite' && breadcrumbObjects.length === 0;
    return hasNoFavorites ? 'Stock.SlideFavorite' : 'Stock.WarehouseEmpty';
  });
  protected readonly getSlideMessage = computed(() => {
    if (this.listView() === 'stocks') return undefined;
    if (this.getBreadcrumbString()) return 'Stock.SlideFavorite';
    return this.stockListObjects()?.length ? 'Stock.SlideUnFavorite' : undefined;
  });

  private readonly loads = new LatestLoad();
  private readonly taps = new OneAtATime();

  async ionViewWillEnter() {
    const { view, position } = await this.stock.resume();
    this.listView.set(view);
    await this.goTo(position);
  }

  /** The search box also tells what it was given: only a new text is a new search. */
  protected async onSearch(text: string, isQr = false) {
    const { breadcrumbObjects, ...former } = this.position();
    if (text === former.text && isQr === former.isQr) return;
    await this.goTo({ breadcrumbObjects, text, isQr });
  }

  protected async clickStockListObject(row: StockListObject) {
    if (!row.isItem) {
      const breadcrumbObjects = [...this.position().breadcrumbObjects, row];
      return this.taps.run(() => this.goTo({ breadcrumbObjects, text: '', isQr: false }));
    }
    const path = stockDetailsPath(row);
    const isElsewhere = row.locationNo !== this.stock.selectedItem?.locationNo;
    this.currentSloGuid.set(row.guid);
    this.stock.selectedItem = row;
    // All locations that the device does not know share one address, and its page would stay as it is.
    if (isElsewhere && this.navigation.isMainAt(path)) await this.navigation.closeDetail();
    return this.navigation.NavigateMain(path);
  }

  /** One step up, or to the search by which the user came here. */
  protected async goBack() {
    const { breadcrumbObjects } = this.position();
    const search = breadcrumbObjects.at(-1)?.parentStockListObject;
    const isFromTop = !!search?.searchValue && !search.objectGuid;
    await this.navigation.closeDetail();
    await this.goTo({
      breadcrumbObjects: breadcrumbObjects.slice(0, -1),
      text: isFromTop ? search.searchValue! : '',
      isQr: isFromTop && search.qrSearch,
      isBackAtSearch: isFromTop,
    });
  }

  protected async listViewChanged({ detail }: SegmentCustomEvent) {
    const view = detail.value as StockView;
    if (view === this.listView()) return;
    this.listView.set(view);
    this.stockListObjects.set(undefined);
    await this.navigation.closeDetail();
    await this.goTo(this.stock.changeView(view));
  }

  protected async favorite({ objectGuid }: StockListObject, slide: IonItemSliding) {
    await this.stock.setFavoriteOnItemLocation(objectGuid);
    await slide.close();
  }

  protected async unFavorite({ objectGuid }: StockListObject, slide: IonItemSliding) {
    await this.stock.unsetFavoriteOnItemLocation(objectGuid);
    await slide.close();
    if (this.listView() === 'favorite') await this.loadStockListObjects();
  }

  protected async sync() {
    if (!(await this.navigation.closeDetail())) return;
    const succeeded = await SynchronizationPage.show(this.modals, SynchronizationType.Synchronize);
    if (succeeded) await this.loadStockListObjects();
  }

  protected openMenu() {
    return this.menu.open();
  }

  private goTo(position: StockPosition) {
    this.stock.position = position;
    this.position.set(position);
    return this.loadStockListObjects();
  }

  private loadStockListObjects() {
    return this.loads.run(
      () => this.stock.getRows(this.position()),
      (rows) => {
        this.stockListObjects.set(rows);
        this.stock.itemList = rows.filter(({ isItem }) => isItem);
      },
    );
  }
}
