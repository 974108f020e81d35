import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  contentChild,
  inject,
  input,
  type OnInit,
  signal,
  TemplateRef,
} from '@angular/core';
import { IonHeader, IonSpinner, MenuController, ModalController } from '@ionic/angular';
import { SynchronizationType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import type { BusinessBaseService } from '@/shared/services/business-base.service';
import { listenTo } from '@/shared/services/events.service';
import { EventTopic } from '@/tools/event-topics';
import type { Rows } from '@/tools/found-rows';
import { LatestLoad } from '@/tools/latest-load';
import { NavigationService } from '@/tools/navigation.service';
import { LeftPanelFooterComponent } from '../left-panel-footer.component';
import { OxaSearchBarComponent } from '../oxa-searchbar.component';
import { ToolbarComponent } from '../oxa-toolbar.component';
import { RowOfDirective } from '../virtual-list/row-of.directive';
import { VirtualListComponent } from '../virtual-list/virtual-list.component';

/**
 * The start page of an area that works with one kind of record: those of the selected unit, and a
 * search among them. Its content is the template of a row. The area's service remembers the search, so
 * that the list opens with it again.
 */
@Component({
  selector: 'oxa-record-list',
  imports: [
    IonHeader,
    IonSpinner,
    LeftPanelFooterComponent,
    NgTemplateOutlet,
    OxaSearchBarComponent,
    RowOfDirective,
    ToolbarComponent,
    VirtualListComponent,
  ],
  templateUrl: './record-list.component.html',
  styleUrl: './record-list.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecordListComponent<Row extends { guid: string }> implements OnInit {
  readonly title = input.required<string>();
  readonly service = input.required<BusinessBaseService<Row>>();
  /** A record opens at this path, followed by its guid. */
  readonly path = input.required<string>();
  readonly estimatedHeight = input(72);
  /** The page of a record stays open when the stored records change. */
  readonly keepsSelection = input(false);

  readonly rows = signal<Rows<Row>>([]);
  protected readonly selectedGuid = signal<string | undefined>(undefined);
  protected readonly searching = signal(true);
  /** What the search box is given; what is typed there since then it knows alone. */
  protected readonly qrValue = signal('');
  protected readonly isQrSearch = signal(false);
  protected readonly searched = signal('');

  protected readonly template = contentChild.required<TemplateRef<{ $implicit: Row }>>(TemplateRef);
  private readonly navigation = inject(NavigationService);
  private readonly menu = inject(MenuController);
  private readonly modals = inject(ModalController);
  private readonly searches = new LatestLoad();

  constructor() {
    listenTo(EventTopic.RefreshLeftPanel, () => this.refresh());
  }

  ngOnInit() {
    const { lastSearchValue = '', lastSearchWasQr } = this.service();
    // The box shows no code; it would search for its letters once it shows text again.
    this.qrValue.set(lastSearchWasQr ? '' : lastSearchValue);
    void this.onSearch(lastSearchValue, lastSearchWasQr);
  }

  protected async onSearch(text: string, isQr = false) {
    this.isQrSearch.set(isQr);
    this.searched.set(text);
    this.searching.set(true);
    await this.searches.run(
      async () => (await this.service().findOfUnit(text, isQr)).withFirst(),
      (rows) => {
        this.rows.set(rows);
        this.searching.set(false);
      },
    );
  }

  protected clear() {
    this.selectedGuid.set(undefined);
    this.qrValue.set('');
    void this.onSearch('');
  }

  protected onSelected({ guid }: Row) {
    this.selectedGuid.set(guid);
    return this.navigation.NavigateMain(`${this.path()}/${guid}`);
  }

  protected openMenu() {
    return this.menu.open();
  }

  protected sync() {
    return SynchronizationPage.show(this.modals, SynchronizationType.Synchronize);
  }

  /** What the box says still holds. */
  private refresh() {
    if (!this.keepsSelection()) this.selectedGuid.set(undefined);
    return this.onSearch(this.searched(), this.isQrSearch());
  }
}
