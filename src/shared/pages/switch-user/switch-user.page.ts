import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { IonContent, IonHeader, IonInput, MenuController, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { LeftPanelFooterComponent } from '@/shared/components/left-panel-footer.component';
import { ModalHeaderComponent } from '@/shared/components/oxa-modal-header.component';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { SynchronizationType } from '@/shared/model/types';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UserService } from '@/shared/user/services/user.service';
import { holdBackButton } from '@/tools/back-button';
import { NavigationService } from '@/tools/navigation.service';
import { PLACEHOLDER_PATH } from '@/tools/pane-address';
import { SynchronizationPage } from '../synchronization/synchronization.page';

/** Opening it logs the user off; then the same or another user logs in on the same server. */
@Component({
  selector: 'switch-user',
  imports: [
    IonContent,
    IonHeader,
    IonInput,
    LeftPanelFooterComponent,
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
  private readonly settings = inject(DatabaseSettingsService);
  private readonly api = inject(PelmoraApiService);
  private readonly users = inject(UserService);
  private readonly modals = inject(ModalController);
  private readonly menu = inject(MenuController);
  private readonly navigation = inject(NavigationService);

  private readonly loggingOff = this.LogOut();

  constructor() {
    holdBackButton();
  }

  protected onSubmit(event: Event) {
    event.preventDefault();
    void this.syncAllData();
  }

  protected async syncAllData() {
    await this.loggingOff;
    await this.menu.close();
    await this.storeCredentials(this.login(), this.password());
    if (await SynchronizationPage.show(this.modals, SynchronizationType.Synchronize)) {
      await this.modals.dismiss();
      await this.navigation.GoHome();
    }
  }

  protected async onCancel() {
    await this.loggingOff;
    await this.modals.dismiss();
    await this.navigation.NavigateSideMenu(PLACEHOLDER_PATH);
  }

  private async LogOut() {
    void this.storage.setCallToSyncAction(true);
    await this.storage.setOpenBefore(false);
    await this.storeCredentials('', '');
    await this.users.LogUserOff();
    this.loggedOff.set(true);
  }

  private async storeCredentials(login: string, password: string) {
    const connection = await this.settings.getFirstDbSetting();
    if (!connection.guid) {
      return;
    }
    Object.assign(connection, { login, password });
    await this.settings.databaseServiceExposed().updateOrInsertEntity(connection);
    await this.api.reloadDatabaseSettings();
  }
}
