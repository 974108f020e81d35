import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import {
  IonBadge,
  IonContent,
  IonHeader,
  IonIcon,
  IonItem,
  IonLabel,
  IonList,
  IonToolbar,
  MenuController,
  ModalController,
} from '@ionic/angular';
import { Router } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EventTopic } from '@/tools/event-topics';
import { NavigationService, startPageOf } from '@/tools/navigation.service';
import { ChangesService } from '../../changeLog/services/changes.service';
import { SideMenuPage, SynchronizationType } from '../../model/types';
import { SwitchUserPage } from '../../pages/switch-user/switch-user.page';
import { SynchronizationPage } from '../../pages/synchronization/synchronization.page';
import { AlertService } from '../../services/alert.service';
import { listenTo } from '../../services/events.service';
import { LocalStorageService } from '../../services/local-storage.service';
import { PlatformService } from '../../services/platform.service';
import { SideMenuPageService } from '../../services/side-menu-page.service';
import type { UnitEntity } from '../../unit/model/unit.entity';
import { UnitService } from '../../unit/services/unit.service';
import type { UserEntity } from '../../user/model/user.entity';
import { UserRightService } from '../../user/services/user-right.service';
import { UserService } from '../../user/services/user.service';

/** The way between the work areas, to the pending changes and the settings, and out. */
@Component({
  selector: 'side-menu-component',
  imports: [
    IonBadge,
    IonContent,
    IonHeader,
    IonIcon,
    IonItem,
    IonLabel,
    IonList,
    IonToolbar,
    TranslatePipe,
  ],
  templateUrl: './side-menu.component.html',
  styleUrl: './side-menu.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(document:ionDidOpen)': 'menuDidOpen()' },
})
export class SideMenuComponent {
  private readonly storage = inject(LocalStorageService);
  private readonly sideMenuPage = inject(SideMenuPageService);
  private readonly navigation = inject(NavigationService);
  private readonly users = inject(UserService);
  private readonly units = inject(UnitService);
  private readonly rights = inject(UserRightService);
  private readonly changes = inject(ChangesService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly menu = inject(MenuController);
  private readonly platform = inject(PlatformService);
  private readonly modals = inject(ModalController);
  private readonly router = inject(Router);

  private readonly areas = [
    {
      area: SideMenuPage.Jobs,
      caption: 'SideMenu.HeaderJobs',
      picture: './assets/images/Job.svg',
      isAvailable: () => true,
    },
    {
      area: SideMenuPage.Forms,
      caption: 'SideMenu.HeaderForms',
      picture: './assets/images/Form.svg',
      isAvailable: () => true,
    },
    {
      area: SideMenuPage.Counters,
      caption: 'SideMenu.HeaderCounters',
      picture: './assets/images/counter.svg',
      isAvailable: () => this.rights.haveCounterUserRights(),
    },
    {
      area: SideMenuPage.Measurements,
      caption: 'SideMenu.HeaderMeasurements',
      picture: './assets/images/measurement.svg',
      isAvailable: () => this.rights.haveMeasurementUserRights(),
    },
    {
      area: SideMenuPage.Stock,
      caption: 'SideMenu.HeaderStock',
      picture: './assets/images/items.svg',
      isAvailable: () => this.rights.haveStockUserRights(),
    },
    {
      area: SideMenuPage.MoveComponent,
      caption: 'SideMenu.HeaderMoveComponent',
      picture: './assets/images/MoveComponent.svg',
      isAvailable: () => this.rights.haveCompoentViewRights(),
    },
  ];

  protected readonly user = signal<UserEntity | undefined>(undefined);
  protected readonly unit = signal<UnitEntity | undefined>(undefined);
  protected readonly changesCount = signal(0);
  protected readonly shownAreas = signal(this.availableAreas());

  /** Whether the menu closes because the user went somewhere with it. */
  private sideMenuItemClicked = false;

  constructor() {
    listenTo(EventTopic.MenuOpened, () => this.refresh());
    listenTo(EventTopic.RefreshSideMenu, () => this.refresh());
    listenTo(EventTopic.MenuWillClose, () => this.menuWillClose());
  }

  protected isSideMenuSelected(area: SideMenuPage) {
    return this.sideMenuPage.getCurrentSideMenuPage() === area;
  }

  protected async pickArea(area: SideMenuPage) {
    const former = this.sideMenuPage.getCurrentSideMenuPage();
    this.sideMenuPage.setCurrentSideMenuPage(area);
    const arrival = this.navigation.GoHome();
    void this.closeMenu();
    // Whoever stays with what he has not saved yet stays in its area.
    if (await arrival) this.navigation.settleIn(area);
    else this.sideMenuPage.setCurrentSideMenuPage(former);
  }

  protected changesClicked() {
    void this.navigation.NavigateSideMenu('ChangesPage');
    void this.closeMenu();
  }

  protected settingsClicked() {
    void this.navigation.NavigateSideMenu('Settings');
    void this.closeMenu();
  }

  protected async logOut() {
    // An open screen may save as it is left: only then is it known what waits to be sent. Nothing of what
    // is half done there may be left to the next user.
    if (!(await this.navigation.GoHome())) return;
    this.refresh();
    const pending = await this.changes.hasPendingChanges();
    const warning = this.platform.isOnline() ? undefined : 'SwitchUser.NeedsNetwork';
    const confirmed = pending
      ? await this.ask('SideMenu.LogOut', 'SwitchUser.UnsyncedData')
      : await this.ask('SideMenu.LogOutQuestion', warning);
    if (!confirmed) {
      return;
    }
    if (pending && !(await SynchronizationPage.show(this.modals, SynchronizationType.Submit))) {
      return;
    }
    // What is left would go in the next user's name. Here the user can send it or give it up.
    if (pending && (await this.changes.hasPendingChanges())) return this.changesClicked();
    await this.closeMenu();
    await SwitchUserPage.show(this.modals);
    await this.loadUser();
  }

  private ask(header: string, message?: string) {
    return this.alerts.showConfirmationDialog(
      this.translate.instant(header) as string,
      message && (this.translate.instant(message) as string),
    );
  }

  private refresh() {
    this.sideMenuItemClicked = false;
    this.shownAreas.set(this.availableAreas());
    void this.loadUser();
    void this.getChangesCount();
  }

  /** What the user may open, as far as this version of the app has it. */
  private availableAreas() {
    return this.areas.filter(
      ({ area, isAvailable }) =>
        isAvailable() &&
        this.router.config.some(
          ({ outlet, path }) => outlet === 'sidemenu' && path === startPageOf(area),
        ),
    );
  }

  private async loadUser() {
    this.user.set(await this.users.getLoggedInUser());
    this.unit.set(await this.units.getSelectedUnit());
  }

  private async getChangesCount() {
    this.changesCount.set(await this.changes.getTotalUnsyncedChangesCount());
  }

  private async closeMenu() {
    this.sideMenuItemClicked = true;
    await this.menu.close();
  }

  /** Workaround (@ionic/angular 9.0): a menu moving in does not close. Without this, an early tap leaves it open. */
  protected menuDidOpen() {
    if (this.sideMenuItemClicked) void this.menu.close();
  }

  /** A menu that closes without a choice brings the list pane back to the area it shows as selected. */
  private async menuWillClose() {
    if (this.sideMenuItemClicked) {
      return;
    }
    const area = this.sideMenuPage.getCurrentSideMenuPage();
    const startPage = startPageOf(area);
    if (startPage === (await this.storage.getLastLocationPath())) return;
    this.navigation.settleIn(area);
    // A detail would close with its list, though nobody has left it.
    if (!this.navigation.hasDetail()) await this.navigation.NavigateSideMenu(startPage);
  }
}
