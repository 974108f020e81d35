import { inject, Injectable } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { scanWithDevice } from '@/tools/device/scanner';
import { ScanDialogComponent } from './scan-dialog.component';

/** Reads barcodes and QR codes: with the device's scanner, a browser's camera, by hand or from the keys. */
@Injectable({ providedIn: 'root' })
export class ScannerService {
  private readonly modals = inject(ModalController);
  private readonly translate = inject(TranslateService);

  /** The scanned text, or nothing when the user cancelled. */
  async scan(): Promise<string | undefined> {
    const text = (key: string) => this.translate.instant(key) as string;
    const code = await scanWithDevice({
      instructions: text('General.Scan'),
      cancel: text('General.Cancel'),
      light: text('General.Light'),
    });
    return code === null ? ScanDialogComponent.show(this.modals) : code;
  }
}
