/*
 * Shows the forms of all steps on one screen and leaves the opening to the base class. Unlike the
 * screens for a single step, it never opens a form by itself.
 */
import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { JobFormThumbnailComponent } from '../job-form-thumbnail/job-form-thumbnail.component';
import { JobPartComponent } from '../job-part/job-part.component';
import { JobFormsBase } from './job-forms.base';

/** All forms of a job, by when they are due. */
@Component({
  selector: 'job-formtemplates',
  imports: [IonList, IonListHeader, JobFormThumbnailComponent, JobPartComponent, TranslatePipe],
  templateUrl: './job-forms.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobFormTemplatesComponent extends JobFormsBase {
  protected readonly path = 'JobFormTemplates';

  /**
   * Completion forms are locked unless the status is exactly 'Activated', which also holds while
   * no job is loaded. Groups without links stay in the list with links undefined, so the template
   * has to cope with that.
   */
  protected readonly groups = computed(() => {
    const job = this.job();
    return [
      { header: 'Job.FormsBefore', links: job?.jobFormTemplatesActivation },
      {
        header: 'Job.FormsAfter',
        links: job?.jobFormTemplatesCompletion,
        disabled: job?.status !== 'Activated',
      },
      { header: 'Job.FormsNotRequired', links: job?.jobFormTemplatesNotRequired },
    ];
  });
}
