import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { NotStoredError } from '@/errors/not-stored-error';
import { OneAtATime } from '@/tools/one-at-a-time';

/** Whoever goes on working on a full device must read that nothing of it is kept. */
@Injectable({ providedIn: 'root' })
export class StorageFailureService {
  private readonly alerts = inject(AlertController);
  private readonly translate = inject(TranslateService);
  private readonly messages = new OneAtATime();

  /** A failure that somebody has caught is told where that happened. */
  watch(): void {
    addEventListener('unhandledrejection', ({ reason }) => {
      if (reason instanceof NotStoredError) void this.messages.run(() => this.tell());
    });
  }

  private async tell(): Promise<void> {
    const alert = await this.alerts.create({
      header: this.translate.instant('General.Error') as string,
      message: this.translate.instant('General.NotStored') as string,
      buttons: ['OK'],
    });
    await alert.present();
    await alert.onDidDismiss();
  }
}
