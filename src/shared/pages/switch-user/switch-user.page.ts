import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader, MenuController, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { LeftPanelFooterComponent } from '@/shared/components/left-panel-footer.component';
import { LogInFieldsComponent } from '@/shared/components/log-in-fields.component';
import { ModalHeaderComponent } from '@/shared/components/oxa-modal-header.component';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import { SynchronizationType } from '@/shared/model/types';
import { AlertService } from '@/shared/services/alert.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UserChangeService } from '@/shared/services/user-change.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { UserService } from '@/shared/user/services/user.service';
import { holdBackButton } from '@/tools/back-button';
import { NavigationService } from '@/tools/navigation.service';
import { OneAtATime } from '@/tools/one-at-a-time';
import { PLACEHOLDER_PATH } from '@/tools/pane-address';
import { QuickGuideComponent } from '../quick-guide/quick-guide.component';
import { SynchronizationPage } from '../synchronization/synchronization.page';

/** Opening it logs the user off; then the same or another user logs in on the same server. */
@Component({
  selector: 'switch-user',
  imports: [
    IonContent,
    IonHeader,
    LeftPanelFooterComponent,
    LogInFieldsComponent,
    ModalHeaderComponent,
    TranslatePipe,
  ],
  templateUrl: './switch-user.page.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SwitchUserPage {
  /** Ends when the dialog is on screen. */
  static async show(modals: ModalController): Promise<void> {
    const modal = await modals.create({ component: SwitchUserPage, backdropDismiss: false });
    await modal.present();
  }

  protected readonly login = signal('');
  protected readonly password = signal('');
  protected readonly loggedOff = signal(false);

  private readonly storage = inject(LocalStorageService);
  private readonly connection = inject(ConnectionService);
  private readonly userChange = inject(UserChangeService);
  private readonly units = inject(UnitService);
  private readonly users = inject(UserService);
  private readonly modals = inject(ModalController);
  private readonly menu = inject(MenuController);
  private readonly navigation = inject(NavigationService);
  private readonly alerts = inject(AlertService);

  private readonly taps = new OneAtATime();
  private readonly unitBefore = this.units.getSelectedUnit();
  private readonly loggingOff = this.LogOut();

  constructor() {
    holdBackButton(() => this.onCancel());
  }

  protected onSubmit(event: Event) {
    event.preventDefault();
    void this.syncAllData();
  }

  protected syncAllData() {
    return this.taps.run(() => this.logIn());
  }

  protected onCancel() {
    return this.taps.run(() => this.leave());
  }

  private async logIn() {
    await this.loggingOff;
    await this.menu.close();
    await this.connection.changeUser(this.login(), this.password());
    if (!(await SynchronizationPage.show(this.modals, SynchronizationType.Synchronize))) return;
    const isRightUnit = await this.isRightUnit();
    if (isRightUnit) await this.connection.finishSetup();
    await this.modals.dismiss();
    await this.navigation.GoHome();
    // Nobody lands on a unit that he has not chosen.
    if (!isRightUnit) await QuickGuideComponent.chooseUnit(this.modals);
  }

  private async leave() {
    await this.loggingOff;
    await this.modals.dismiss();
    await this.navigation.NavigateSideMenu(PLACEHOLDER_PATH);
  }

  private async isRightUnit(): Promise<boolean> {
    // The run may have led to the choice already.
    if (await this.storage.getOpenBefore()) return true;
    const user = await this.users.getLoggedInUser();
    if (user?.getUnitGuidListAsArray().length === 1) return true;
    return (await this.units.getSelectedUnit()).guid === (await this.unitBefore).guid;
  }

  private async LogOut() {
    void this.storage.setCallToSyncAction(true);
    try {
      await this.userChange.logOff();
    } catch (error) {
      // Whoever stays logged in must still get out of this dialog.
      this.alerts.showFailure(error);
    }
    this.loggedOff.set(true);
  }
}
