import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { ErrorSeverity } from '@/shared/model/types';
import { DataRemovalService } from './data-removal.service';
import { LocalStorageService } from './local-storage.service';

/** Keeps the work and the records of one installation from another one. */
@Injectable({ providedIn: 'root' })
export class ServerChangeService {
  private readonly storage = inject(LocalStorageService);
  private readonly settings = inject(DatabaseSettingsService);
  private readonly changes = inject(ChangesService);
  private readonly removal = inject(DataRemovalService);
  private readonly alerts = inject(AlertController);
  private readonly translate = inject(TranslateService);

  /**
   * For a run that has logged in, before it sends or stores anything: a mistyped address has cost nothing until
   * then. Fails when the user wants to go back.
   */
  async settle(): Promise<void> {
    const former = await this.storage.getFormerServer();
    if (!former) return;
    const { serverAddress } = await this.settings.getFirstDbSetting();
    if (!isSameServer(former, serverAddress)) {
      const isKept = (await this.changes.hasPendingChanges()) && (await this.askForWork(former));
      if (isKept) await this.storage.setFullSyncNextTime(true);
      else await this.removal.emptyDevice();
    }
    await this.storage.setFormerServer(null);
  }

  /** True when the work may go to the new address: an installation can move. */
  private async askForWork(server: string): Promise<boolean> {
    const translate = (key: string): string =>
      this.translate.instant(`NewServer.${key}`, { server });
    const alert = await this.alerts.create({
      header: translate('Header'),
      subHeader: translate('UnsentWork'),
      message: translate('IsSameInstallation'),
      backdropDismiss: false,
      buttons: [
        { text: translate('SendWork'), role: 'send' },
        { text: translate('DeleteWork'), role: 'delete' },
        { text: this.translate.instant('General.Cancel'), role: 'cancel' },
      ],
    });
    await alert.present();
    const { role } = await alert.onDidDismiss();
    if (role === 'send' || role === 'delete') return role === 'send';
    throw new BaseError(translate('Cancelled'), ErrorSeverity.Info);
  }
}

function isSameServer(first: string, second: string): boolean {
  const [a, b] = [first, second].map((address) =>
    address.replace(/^https?:\/\/|\/+$/gi, '').toLowerCase(),
  );
  return a === b;
}
