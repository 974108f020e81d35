/*
 * Lists the stored units that belong to the user and marks one of them for synchronization. It
 * stands as a page with its own header or, with `QuickGuide`, as a bare list inside another view.
 * `loadUnits` fills the signals that the template reads, and `select` changes the marks on the
 * loaded entities in memory. They are stored only by `saveSelectedUnits`, which the page calls on
 * leaving if a choice was made.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import {
  AlertController,
  IonContent,
  IonHeader,
  IonItem,
  IonRadio,
  IonRadioGroup,
  ModalController,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { NgTemplateOutlet } from '@angular/common';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { SynchronizationType } from '@/shared/model/types';
import { ToastService } from '@/shared/services/toast.service';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserService } from '@/shared/user/services/user.service';
import { NavigationService } from '@/tools/navigation.service';
import { SynchronizationPage } from '../synchronization/synchronization.page';

/** The user picks the one unit that synchronization works with. */
@Component({
  selector: 'unit-selection-page',
  imports: [
    IonContent,
    IonHeader,
    IonItem,
    IonRadio,
    IonRadioGroup,
    NgTemplateOutlet,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    @if (!QuickGuide()) {
      <ion-header>
        <oxa-toolbar
          [title]="'UnitList.Units' | translate"
          [showBackButton]="true"
          (back)="goBack()"
        />
      </ion-header>
      <ion-content><ng-container [ngTemplateOutlet]="list" /></ion-content>
    } @else {
      <ng-container [ngTemplateOutlet]="list" />
    }

    <ng-template #list>
      <!-- A keyboard reaches only choices that are there when the group begins. -->
      @if (units().length) {
        <h2 class="heading">{{ 'UnitList.SelectUnitsForSync' | translate }}</h2>
        <ion-radio-group [value]="selectedUnitGuid()" (ionChange)="select($event.detail.value)">
          @for (unit of units(); track unit.guid) {
            <ion-item class="action">
              <ion-radio justify="space-between" [value]="unit.guid">{{ unit.noName }}</ion-radio>
            </ion-item>
          }
        </ion-radio-group>
      } @else if (isRead()) {
        <h2 class="heading">{{ 'UnitList.Empty' | translate }}</h2>
      }
    </ng-template>
  `,
  styles: `
    .heading {
      margin: 1.25rem var(--gap) 0.75rem;
      font-size: 1.125rem;
    }

    ion-radio {
      min-height: var(--touch-size);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UnitSelectionPage {
  /**
   * When true, the header and the alert about missing units are left out.
   */
  readonly QuickGuide = input(false);

  /**
   * These are the entities themselves: `select` changes their marks in place, and
   * `saveSelectedUnits` stores this same array.
   */
  protected readonly units = signal<UnitEntity[]>([]);
  /** Before that nobody knows whether there are any. */
  protected readonly isRead = signal(false);
  protected readonly selectedUnitGuid = signal<string | undefined>(undefined);
  /**
   * Set by `select`, also when a single unit is chosen without the user, so that this choice is
   * stored on leaving too.
   */
  private unitSelectionChanged = false;

  private readonly unitService = inject(UnitService);
  private readonly userService = inject(UserService);
  private readonly toast = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly modals = inject(ModalController);
  private readonly alerts = inject(AlertController);
  private readonly navigation = inject(NavigationService);

  ionViewDidEnter() {
    void this.loadUnits();
  }

  ionViewDidLeave() {
    void this.saveChanges();
  }

  /** True when the user has exactly one unit: nothing is left to choose then. */
  async loadUnits(): Promise<boolean> {
    const user = await this.userService.getLoggedInUser();
    const stored = await this.unitService.getUnits();
    const units = stored.filter((unit) => unit.UnitInUserUnitList(user?.unitGuidList));
    this.units.set(units);
    // Set after `units`, so the text for an empty list cannot show before the list is filled.
    this.isRead.set(true);

    // Searches all stored units, not only those of the user, and the last marked one wins. If it
    // is not in the list, no radio button is checked. If none is marked, the earlier selection
    // stays.
    const marked = stored.findLast((unit) => unit.MarkedForSynchronization);
    if (marked) {
      this.selectedUnitGuid.set(marked.guid);
    }
    if (units.length === 1) {
      // `select` goes through `units`, so the signal has to be filled first. It also replaces a
      // marked unit found above that is not the user's.
      this.select(units[0].guid);
      return true;
    }
    if (units.length === 0 && !this.QuickGuide()) {
      await this.showAlertIfNoUnits();
    }
    return false;
  }

  /** `sync`: a synchronization follows at once, so no notice is needed. */
  async saveSelectedUnits(sync = false): Promise<void> {
    // If storing fails, the promise rejects here and the notice below is not shown.
    await this.unitService.newUpdateUnitsForSynchronization(this.units());
    if (!sync) {
      this.toast.savedChanges(this.translate.instant('UnitList.UnitSelection') as string);
    }
  }

  protected select(guid: string) {
    this.unitSelectionChanged = true;
    this.selectedUnitGuid.set(guid);
    // Marks the chosen unit and clears the others in the list, so at most one guid stays marked
    // there. The array stays the same object, so the view learns of the choice through
    // `selectedUnitGuid`.
    for (const unit of this.units()) {
      unit.MarkedForSynchronization = unit.guid === guid;
    }
  }

  protected goBack() {
    void this.navigation.NavigateSideMenu('Settings');
  }

  private async saveChanges() {
    // An empty list is not stored, and neither is one in which nothing was chosen.
    if (this.unitSelectionChanged && this.units().length > 0) {
      await this.saveSelectedUnits();
    }
  }

  /**
   * Offers to fetch the units when the user has none. After a successful run `loadUnits` starts
   * again and, if there are still none, brings this alert back until the user declines or a run
   * fails.
   */
  private async showAlertIfNoUnits() {
    const alert = await this.alerts.create({
      subHeader: this.translate.instant('UnitList.Empty') as string,
      buttons: [
        'OK',
        { text: this.translate.instant('Synchronization.SyncNow') as string, role: 'synchronize' },
      ],
    });
    await alert.present();
    const { role } = await alert.onDidDismiss();
    // `show` answers true only for a run that succeeded; after a failed one the list stays as it
    // is.
    if (
      role === 'synchronize' &&
      (await SynchronizationPage.show(this.modals, SynchronizationType.RetrieveUnits))
    ) {
      await this.loadUnits();
    }
  }
}
