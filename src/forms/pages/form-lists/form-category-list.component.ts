/*
 * Lists the groups of forms with the number of forms in each, and leads to the page of the group
 * that is tapped. The counts are loaded when the page is entered and again on three events, and
 * they replace the old ones together. The chosen group travels through the filter service, not
 * through the navigation call. Creating a form and synchronizing are handed on to their own
 * service and page.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import {
  IonBadge,
  IonContent,
  IonHeader,
  IonIcon,
  IonItem,
  IonLabel,
  IonList,
  MenuController,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { LeftPanelFooterComponent } from '@/shared/components/left-panel-footer.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { OverviewFilterType, SynchronizationType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { listenTo } from '@/shared/services/events.service';
import { EventTopic } from '@/tools/event-topics';
import { LatestLoad } from '@/tools/latest-load';
import { NavigationService } from '@/tools/navigation.service';
import { FilterService } from '../../services/filter.service';
import { FormService } from '../../services/form.service';
import { CreateFormService } from '../create-form/create-form.service';
import { GROUPS } from './form-groups';

/** The start page of the forms: the groups in which the user finds his own, by how far they are. */
@Component({
  selector: 'form-category-list',
  imports: [
    IonBadge,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    LeftPanelFooterComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-toolbar
        [title]="'SideMenu.Forms' | translate"
        [showAddButton]="true"
        [showMenuButton]="true"
        (add)="createForm()"
        (openMenu)="openMenu()"
      />
    </ion-header>
    <ion-content>
      <ion-list>
        @for (group of groups; track group.filter) {
          <ion-item class="action" button detail (click)="filterClicked(group.filter)">
            <ion-icon
              slot="start"
              aria-hidden="true"
              [src]="'./assets/images/FormsApp_sidemenu_' + group.name + '.svg'"
            />
            <ion-label>{{ 'SideMenu.' + group.name | translate }}</ion-label>
            <ion-badge slot="end">{{ counts().get(group.filter) }}</ion-badge>
          </ion-item>
        }
      </ion-list>
    </ion-content>
    <oxa-left-panel-footer (syncClicked)="sync()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormCategoryListComponent {
  protected readonly groups = GROUPS;
  /**
   * Empty until the first load is done, so the badges are blank at first and do not show a false
   * 0.
   */
  protected readonly counts = signal<ReadonlyMap<OverviewFilterType, number>>(new Map());

  private readonly forms = inject(FormService);
  private readonly filters = inject(FilterService);
  private readonly creator = inject(CreateFormService);
  private readonly navigation = inject(NavigationService);
  private readonly menu = inject(MenuController);
  private readonly modals = inject(ModalController);
  /**
   * One instance for all reasons to load, because entering the page and several events can ask for
   * counts at nearly the same time.
   */
  private readonly loads = new LatestLoad();

  constructor() {
    // Each of these topics leads to the same full count. Nothing is taken from the event itself.
    listenTo(EventTopic.RefreshLeftPanel, () => this.loadCounts());
    listenTo(EventTopic.RefreshSideMenu, () => this.loadCounts());
    listenTo(EventTopic.SaveFormChanges, () => this.loadCounts());
  }

  /**
   * Ionic can keep a page alive beneath others, and this hook runs on each return, when a
   * constructor would not.
   */
  ionViewWillEnter() {
    void this.loadCounts();
  }

  protected filterClicked(filter: OverviewFilterType) {
    // The filter has to be set before the navigation, as the page that opens takes its group from
    // it.
    this.filters.setCurrentFilter(filter);
    return this.navigation.NavigateSideMenu('FormCategory');
  }

  protected createForm() {
    // The service is shared with the page of a single group, and it does the checks and shows the
    // messages.
    return this.creator.beginCreateForm();
  }

  protected sync() {
    return SynchronizationPage.show(this.modals, SynchronizationType.Synchronize);
  }

  protected openMenu() {
    return this.menu.open();
  }

  private loadCounts() {
    // Gives a pair of filter and count, the form in which a Map takes its entries. For a group
    // with 4 drafts that is the Draft filter and 4.
    const count = async ({ filter }: (typeof GROUPS)[number]) =>
      [filter, await this.forms.getFormsCount(filter)] as const;
    // The four counts run side by side. If one fails, Promise.all fails as a whole and the map
    // keeps its former numbers instead of mixing old and new.
    return this.loads.run(
      () => Promise.all(GROUPS.map(count)),
      (counts) => this.counts.set(new Map(counts)),
    );
  }
}
