/*
 * Supplies the forms of the activation step to the base class, which sorts them into open and
 * filled ones and opens a single one by itself.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { JobEntity } from '../../model/job.entity';
import { JobFormThumbnailComponent } from '../job-form-thumbnail/job-form-thumbnail.component';
import { JobPartComponent } from '../job-part/job-part.component';
import { JobStepFormsBase } from './job-step-forms.base';

/** The forms to fill out before a job is activated. */
@Component({
  selector: 'job-activation-forms',
  imports: [IonList, IonListHeader, JobFormThumbnailComponent, JobPartComponent, TranslatePipe],
  templateUrl: './job-forms.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobActivationFormsComponent extends JobStepFormsBase {
  /**
   * Ends up in the wizard's address, as in JobList/l/Job/j/JobActivationForms/FormWizardPage/...,
   * so it has to agree with the routes.
   */
  protected readonly path = 'JobActivationForms';

  protected getForms({ jobFormTemplatesActivation }: JobEntity) {
    return jobFormTemplatesActivation ?? [];
  }
}
