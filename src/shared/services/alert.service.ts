import { ErrorHandler, inject, Injectable } from '@angular/core';
import { AlertController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { TimeoutError } from 'rxjs';
import { BaseError } from '@/errors/base-error';
import { NotStoredError } from '@/errors/not-stored-error';

/** The one way to show a message, an error or a yes/no question over the whole app. */
@Injectable({ providedIn: 'root' })
export class AlertService {
  private readonly alerts = inject(AlertController);
  private readonly translate = inject(TranslateService);
  private readonly errors = inject(ErrorHandler);

  /** Ends when the alert comes up, not when the user has closed it. */
  async showAlert(title: string, message: string): Promise<void> {
    const alert = await this.alerts.create({ header: title, message, buttons: ['OK'] });
    void alert.present();
  }

  show(title: string, message: string): void {
    void this.showAlert(title, message);
  }

  showError(errorMsg: string): void {
    this.translateTitleAndShow('General.Error', errorMsg);
  }

  /** Whatever the user wanted did not work: he reads why. */
  showFailure(error: unknown): void {
    if (!(error instanceof BaseError)) this.errors.handleError(error);
    this.showError(this.describeFailure(error));
  }

  describeFailure(error: unknown): string {
    if (error instanceof NotStoredError) {
      return error.isForWantOfRoom
        ? this.translate.instant('General.NotStored')
        : this.translate.instant('General.StorageFails', { reason: error.message });
    }
    if (error instanceof TimeoutError) return this.translate.instant('General.TimeoutError');
    return error instanceof Error ? error.message : String(error);
  }

  translateTitleAndShow(titleTranslationKey: string, description: string): void {
    this.show(this.translate.instant(titleTranslationKey) as string, description);
  }

  /**
   * Ends when the question has been closed: true for yes, false for no,
   * no value when the user closed it in another way. Act only on true.
   */
  async showConfirmationDialog(
    header?: string,
    message?: string,
    yesButtonText?: string,
    noButtonText?: string,
    yesButtonCssClass = '',
    confirmationText?: string,
  ): Promise<boolean | undefined> {
    const alert = await this.alerts.create({
      header,
      subHeader: message,
      message: confirmationText,
      buttons: [
        {
          text: noButtonText ?? (this.translate.instant('General.No') as string),
          role: 'no',
        },
        {
          text: yesButtonText ?? (this.translate.instant('General.Yes') as string),
          cssClass: yesButtonCssClass,
          role: 'yes',
        },
      ],
    });
    await alert.present();
    const { role } = await alert.onDidDismiss();
    return role === 'yes' ? true : role === 'no' ? false : undefined;
  }
}
