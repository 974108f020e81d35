import { Directive, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import type { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import { FormService } from '@/forms/services/form.service';
import { JobFormTemplateService } from '@/forms/services/job-form-template.service';
import { ErrorSeverity } from '@/shared/model/types';
import { JobComponentBase } from '../job-component.base';

/** A screen with forms of a job. Each form is made when it is first opened. */
@Directive()
export abstract class JobFormsBase extends JobComponentBase {
  /** Below the job's own path; the wizard goes back there. */
  protected abstract readonly path: string;

  private readonly forms = inject(FormService);
  private readonly jobFormTemplates = inject(JobFormTemplateService);
  private readonly translate = inject(TranslateService);

  protected onJobFormTemplateSelected(link: JobFormTemplateEntity): Promise<void> {
    return this.alone(async () => {
      // The job may tell of a form that has not come to this device.
      if (!link.kolvaneForm && link.formGuid && !(await this.wantsSecondForm())) return;
      const { guid } = link.kolvaneForm ?? (await this.createNewForm(link));
      this.open(`${this.path}/FormWizardPage/${guid}`);
    });
  }

  private wantsSecondForm() {
    return this.alerts.showConfirmationDialog(
      this.translate.instant('SideMenu.Forms'),
      this.translate.instant('Job.FormElsewhere'),
    );
  }

  private async createNewForm(link: JobFormTemplateEntity) {
    const form =
      link.formTemplate && (await this.forms.createNewForm(link.formTemplate, link.guid));
    if (!form) {
      throw new BaseError(this.translate.instant('Job.FormIncomplete'), ErrorSeverity.Info);
    }
    await this.jobFormTemplates.updateOrInsertEntity(
      Object.assign(link, { kolvaneForm: form, formGuid: form.guid }),
    );
    return form;
  }
}
