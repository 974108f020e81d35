import { Injectable, inject } from '@angular/core';
import { ToastController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';

const TOAST_DURATION = 4000;

/** Short messages that close by themselves. Nothing waits for them. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  private readonly toasts = inject(ToastController);
  private readonly translate = inject(TranslateService);

  show(message: string): void {
    void this.present(message);
  }

  translateAndShow(translationKey: string): void {
    this.show(this.translate.instant(translationKey));
  }

  /** `type` is the translated name of what was saved. */
  savedChanges(type: string): void {
    this.show(this.translate.instant('General.SavedChangesForType', { type }));
  }

  private async present(message: string): Promise<void> {
    const toast = await this.toasts.create({
      message,
      duration: TOAST_DURATION,
      position: 'top',
      cssClass: 'toast-css',
      buttons: [{ text: this.translate.instant('General.Close'), role: 'cancel' }],
    });
    await toast.present();
  }
}
