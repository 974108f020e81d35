/*
 * Supplies the forms of the completion step to the base class, and adds the activation forms as
 * one more group below them.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { JobEntity } from '../../model/job.entity';
import { JobFormThumbnailComponent } from '../job-form-thumbnail/job-form-thumbnail.component';
import { JobPartComponent } from '../job-part/job-part.component';
import { JobStepFormsBase } from './job-step-forms.base';

/** The forms to fill out before a job is finalized; those that came before can be looked up. */
@Component({
  selector: 'job-completion-forms',
  imports: [IonList, IonListHeader, JobFormThumbnailComponent, JobPartComponent, TranslatePipe],
  templateUrl: './job-forms.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobCompletionFormsComponent extends JobStepFormsBase {
  protected readonly path = 'JobCompletionForms';

  protected getForms({ jobFormTemplatesCompletion }: JobEntity) {
    return jobFormTemplatesCompletion ?? [];
  }

  /**
   * These links stay out of getForms(), so they do not count when the base class looks for a
   * single form to open: one completion form beside three activation forms still opens at once.
   */
  protected override getEarlierForms(job: JobEntity | undefined) {
    return [{ header: 'Job.FormsBefore', links: job?.jobFormTemplatesActivation }];
  }
}
