/*
 * Frames the list of one group with a title, a back button and a footer. The group is looked up
 * from the filter service, and everything else follows from it: the title, the filter handed to
 * the list, and whether a form can be added. Loading, opening and deleting forms are left to the
 * list inside.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonHeader, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { LeftPanelFooterComponent } from '@/shared/components/left-panel-footer.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { OverviewFilterType, SynchronizationType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { NavigationService } from '@/tools/navigation.service';
import { FilterService } from '../../services/filter.service';
import { CreateFormService } from '../create-form/create-form.service';
import { FormOverviewComponent } from './form-overview.component';
import { GROUPS } from './form-groups';

/** The forms of the group that the user has chosen. */
@Component({
  selector: 'form-category',
  imports: [
    FormOverviewComponent,
    IonHeader,
    LeftPanelFooterComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-toolbar
        [title]="'SideMenu.' + group().name | translate"
        [showAddButton]="showAddButton()"
        [showBackButton]="true"
        (add)="createForm()"
        (back)="goBack()"
      />
    </ion-header>
    <form-overview [filter]="group().filter" />
    <oxa-left-panel-footer (syncClicked)="sync()" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormCategoryComponent {
  /**
   * Holds the choice made on the page with the groups. If its filter matches none of them, the
   * lookup falls back to the first, InProgress, so the template can rely on having a group.
   */
  private readonly filters = inject(FilterService);
  /**
   * The add button appears for InProgress and Draft only. In the other two groups createForm is
   * not offered.
   */
  private readonly creator = inject(CreateFormService);
  private readonly navigation = inject(NavigationService);
  private readonly modals = inject(ModalController);

  /** The first one until the user has chosen. */
  protected readonly group = computed(
    () => GROUPS.find(({ filter }) => filter === this.filters.getCurrentFilter()) ?? GROUPS[0],
  );
  /** A new form is open. */
  protected readonly showAddButton = computed(() =>
    [OverviewFilterType.InProgress, OverviewFilterType.Draft].includes(this.group().filter),
  );

  protected createForm() {
    // Runs through the same guard as the button on the page with the groups, since both use one
    // instance of the service.
    return this.creator.beginCreateForm();
  }

  protected goBack() {
    // Names its target outright, so the way back leads to the groups however this page was
    // reached.
    return this.navigation.NavigateSideMenu('FormCategoryList');
  }

  protected sync() {
    // The synchronization opens over this page through the modal controller, so the chosen group
    // stays as it is.
    return SynchronizationPage.show(this.modals, SynchronizationType.Synchronize);
  }
}
