import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';

/** Alerts that say what a job still lacks for what the user wants to do. The caller presents them. */
@Injectable({ providedIn: 'root' })
export class JobAlertService {
  private readonly alerts = inject(AlertController);
  private readonly translate = inject(TranslateService);

  createMissingResourcesAlert() {
    return this.createAlert('Job.ResourceMandatory', 'AlertMessage.ResourceMandatory');
  }

  createOverdueremarkRequireAlert() {
    return this.createAlert('Job.RemarkMandatory', 'AlertMessage.OverdueRemarkRequire');
  }

  createMissingRemarksAlert() {
    return this.createAlert('Job.RemarkMandatory', 'AlertMessage.RemarkMandatory');
  }

  createMissingItemUsageMandatory() {
    return this.createAlert('Job.ItemUsageMandatory', 'AlertMessage.ItemUsageMandatory');
  }

  createMissingFormsAlert() {
    return this.createAlert('Job.AwaitingForms', 'AlertMessage.MissingJobForms');
  }

  createNotNextJobInJobSequenceAlert() {
    return this.createAlert('Job.JobSequence', 'AlertMessage.NotNextJobInJobSequence');
  }

  createJobNeedCoordinatesToNavigate() {
    return this.createAlert('Job.JobComponentCoordinate', 'AlertMessage.JobNeedGPSCoordinates');
  }

  createComponentNeedCoordinatesToNavigate() {
    return this.createAlert(
      'Job.JobComponentCoordinate',
      'AlertMessage.ComponentNeedGPSCoordinates',
    );
  }

  CreateNoUserRightToFillOutForm() {
    return this.createAlert('FormWizard.Alert.Title', 'CreateForm.DontHaveUserRightsToCreateForm');
  }

  private createAlert(header: string, message: string): Promise<HTMLIonAlertElement> {
    return this.alerts.create({
      header: this.translate.instant(header),
      message: this.translate.instant(message),
      buttons: [this.translate.instant('General.Ok')],
    });
  }
}
