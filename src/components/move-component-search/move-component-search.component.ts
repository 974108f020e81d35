import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  type OnInit,
  signal,
} from '@angular/core';
import { IonHeader, MenuController, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentService } from '@/job/component/services/component.service';
import { LeftPanelFooterComponent } from '@/shared/components/left-panel-footer.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { SynchronizationType } from '@/shared/model/types';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { listenTo } from '@/shared/services/events.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService } from '@/tools/navigation.service';
import { ComponentSearchComponent } from '../component-search/component-search.component';

/** The unit's components: to look at one, or to choose the new main component of one that is moved. */
@Component({
  selector: 'move-component-search',
  imports: [
    ComponentSearchComponent,
    IonHeader,
    LeftPanelFooterComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-toolbar
        [title]="
          (parentComponenMode() ? 'MoveComponent.SearchForParentComponent' : 'Component.Component')
            | translate
        "
        [showBackButton]="parentComponenMode()"
        [showMenuButton]="!parentComponenMode()"
        (back)="openMove()"
        (openMenu)="menu.open()"
      />
    </ion-header>
    @if (unitGuid(); as unitGuid) {
      <component-search
        [goesOn]="!parentComponenMode()"
        [searchTitle]="
          (parentComponenMode() ? 'MoveComponent.ParentComponent' : 'Component.Component')
            | translate
        "
        [selectedGuid]="currentComponentGuid()"
        [unitGuid]="unitGuid"
        (pick)="componentClicked($event)"
      />
    }
    @if (!parentComponenMode()) {
      <oxa-left-panel-footer (syncClicked)="sync()" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MoveComponentSearchComponent implements OnInit {
  /** From the route: the component that is to be moved. */
  readonly componentGuid = input<string>();

  protected readonly menu = inject(MenuController);
  private readonly components = inject(ComponentService);
  private readonly units = inject(UnitService);
  private readonly navigation = inject(NavigationService);
  private readonly modals = inject(ModalController);

  protected readonly parentComponenMode = computed(() => !!this.componentGuid());
  protected readonly unitGuid = signal<string | undefined>(undefined);
  protected readonly currentComponentGuid = signal<string | undefined>(undefined);

  constructor() {
    listenTo(EventTopic.RefreshLeftPanel, () => this.readUnit());
  }

  ngOnInit() {
    return this.readUnit();
  }

  protected componentClicked({ guid }: ComponentEntity) {
    this.currentComponentGuid.set(guid);
    return this.parentComponenMode()
      ? this.openMove(guid)
      : this.navigation.NavigateMain(`MoveComponentSearch/${guid}`);
  }

  /** Without a new main component the page of the move offers to choose one. */
  protected openMove(parentGuid = 'null') {
    const move = `MoveComponentSearch/${this.componentGuid()}/ParentComponent/${parentGuid}`;
    return this.navigation.NavigateMain(move);
  }

  protected async sync() {
    if (!(await this.navigation.closeDetail())) return;
    this.currentComponentGuid.set(undefined);
    await SynchronizationPage.show(this.modals, SynchronizationType.Synchronize);
  }

  private async readUnit() {
    const moved = await this.components.getByGuid(this.componentGuid() ?? '');
    this.unitGuid.set((await this.units.getUnitOrSelected(moved?.unitGuid)).guid);
  }
}
