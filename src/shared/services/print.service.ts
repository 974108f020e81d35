import { ErrorHandler, Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { canPrint, printPdf } from '@/tools/device/printer';
import { AlertService } from './alert.service';

/** Prints what the server has drawn. */
@Injectable({ providedIn: 'root' })
export class PrintService {
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly errorHandler = inject(ErrorHandler);

  async isAvailable(): Promise<boolean> {
    return canPrint();
  }

  /** Nobody has to wait for it: the user reads here when it fails. */
  async printBase64(pdf: string): Promise<void> {
    try {
      await printPdf(pdf, this.translate.instant('General.Title'));
    } catch (error) {
      this.alerts.showError(this.translate.instant('Print.Failed'));
      this.errorHandler.handleError(error);
    }
  }
}
