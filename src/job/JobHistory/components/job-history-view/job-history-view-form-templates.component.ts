import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  signal,
} from '@angular/core';
import { IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import { FormService } from '@/forms/services/form.service';
import { JobFormTemplateService } from '@/forms/services/job-form-template.service';
import { JobFormThumbnailComponent } from '@/job/Job/components/job-form-thumbnail/job-form-thumbnail.component';
import { JobHistoryViewPartComponent } from './job-history-view-part.component';
import { OneJobHistoryViewBase } from './job-history-view.base';

/** The forms that were filled out for a finished job. A tap opens one to be read. */
@Component({
  selector: 'jobhistoryview-formtemplates',
  imports: [IonSpinner, JobFormThumbnailComponent, JobHistoryViewPartComponent, TranslatePipe],
  template: `
    <jobhistoryview-part
      [title]="title()"
      [jobhistoryView]="jobhistoryView"
      [header]="'Job.Forms' | translate"
      [rows]="jobHistoryFormTemplates"
      (back)="goBack()"
    >
      @if (isOpening()) {
        <ion-spinner class="loading" />
      } @else {
        @for (form of links(); track form.guid) {
          <job-form-thumbnail
            [jobFormTemplate]="form"
            (selected)="onJobFormTemplateSelected($event)"
          />
        }
      }
    </jobhistoryview-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewFormTemplatesComponent extends OneJobHistoryViewBase {
  private readonly formService = inject(FormService);
  private readonly jobFormTemplates = inject(JobFormTemplateService);
  private readonly life = inject(DestroyRef);

  protected readonly jobHistoryFormTemplates = this.readPart((history) =>
    this.histories.loadJobHistoryFormTemplates(history),
  );
  protected readonly links = computed(() =>
    this.jobHistoryFormTemplates.hasValue()
      ? this.jobHistoryFormTemplates
          .value()
          .map((form) => this.jobFormTemplates.convertFromJobHistoryFormTemplateView(form))
      : [],
  );

  /** The server is asked which form has the number. */
  protected readonly isOpening = signal(false);

  protected onJobFormTemplateSelected({ kolvaneForm }: JobFormTemplateEntity): Promise<void> {
    return this.alone(async () => {
      this.isOpening.set(true);
      try {
        const { unitNo } = await this.units.getUnitOrSelected(this.unitGuid());
        const guid = await this.formService.getFormGuid(kolvaneForm?.kolvaneFormNo ?? '', unitNo);
        // Whoever did not wait for the answer is at work elsewhere.
        if (!this.life.destroyed) this.openBelow(`FormWizardPage/${guid}`);
      } finally {
        this.isOpening.set(false);
      }
    });
  }
}
