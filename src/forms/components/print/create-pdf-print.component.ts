import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { IonButton, IonSpinner, ModalController } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { FormService } from '@/forms/services/form.service';
import { AlertService } from '@/shared/services/alert.service';
import { PlatformService } from '@/shared/services/platform.service';
import { holdBackButton } from '@/tools/back-button';
import { showPdfWindow } from '@/tools/device/printer';
import type { KolvaneFormEntity } from '../../model/kolvane-form.entity';

/** The server's answer: the form as a PDF, in Base64. */
interface PrintedForm {
  document?: string | null;
}

/** Waits for the server to draw a form. A desktop browser can only show it. */
@Component({
  selector: 'create-pdf-print',
  imports: [IonButton, IonSpinner, TranslatePipe],
  templateUrl: './create-pdf-print.component.html',
  styleUrl: './create-pdf-print.component.scss',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CreatePdfPrintDialog {
  /** Answers what is to be printed, if anything. */
  static async show(
    modals: ModalController,
    form: KolvaneFormEntity,
  ): Promise<PrintedForm | undefined> {
    const modal = await modals.create({
      component: CreatePdfPrintDialog,
      componentProps: { form },
      cssClass: 'create-pdf-print-dialog',
      backdropDismiss: false,
    });
    await modal.present();
    return (await modal.onDidDismiss<PrintedForm>()).data;
  }

  readonly form = input.required<KolvaneFormEntity>();

  protected readonly isRunning = signal(true);
  protected readonly errorMessage = signal<string | undefined>(undefined);
  protected readonly desktopPreviewPdf = signal<string | undefined>(undefined);

  private readonly forms = inject(FormService);
  private readonly modals = inject(ModalController);
  private readonly platform = inject(PlatformService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);

  constructor() {
    holdBackButton(() => !this.isRunning() && this.close());
  }

  /** Only now can it be closed again. */
  async ionViewDidEnter(): Promise<void> {
    try {
      const answer = await this.forms.getFormPDFPreview(this.form());
      if (!answer?.document) throw new Error(this.translate.instant('Print.NothingCame'));
      if (this.platform.isDesktop()) this.desktopPreviewPdf.set(answer.document);
      else await this.close(answer);
    } catch (error) {
      this.errorMessage.set(this.alerts.describeFailure(error));
    } finally {
      this.isRunning.set(false);
    }
  }

  protected async showPdf(pdf: string): Promise<void> {
    if (showPdfWindow(pdf)) await this.close();
  }

  protected close(answer?: PrintedForm) {
    return this.modals.dismiss(answer);
  }
}
