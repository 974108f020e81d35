import { inject, Injectable } from '@angular/core';
import { AlertController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';

/**
 * Reads barcodes and QR codes. Hand-held scanners write into the focused text box and end with
 * Enter, so one box serves them and a user who types the code from the label.
 */
@Injectable({ providedIn: 'root' })
export class ScannerService {
  private readonly alerts = inject(AlertController);
  private readonly translate = inject(TranslateService);

  /** The scanned text, or nothing when the user cancelled. */
  async scan(): Promise<string | undefined> {
    const text = (key: string) => this.translate.instant(key) as string;
    const alert = await this.alerts.create({
      header: text('General.Scan'),
      message: text('General.ScanHelp'),
      inputs: [{ name: 'code', type: 'text', attributes: { autocomplete: 'off' } }],
      buttons: [
        { text: text('General.Cancel'), role: 'cancel' },
        { text: text('General.Ok'), role: 'scanned' },
      ],
    });
    alert.addEventListener('keydown', (event) => {
      const box = event.target as HTMLElement;
      if (event.key === 'Enter' && box instanceof HTMLInputElement) {
        event.preventDefault();
        void alert.dismiss({ values: { code: box.value } }, 'scanned');
      }
    });
    await alert.present();
    alert.querySelector('input')?.focus();

    const { data, role } = await alert.onDidDismiss<{ values?: { code?: string } }>();
    const code = data?.values?.code?.trim();
    return role === 'scanned' && code ? code : undefined;
  }
}
