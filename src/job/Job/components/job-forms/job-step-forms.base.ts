/*
 * Splits the forms of one step into open and filled ones, and spares the user a choice where there
 * is only one. Once the job is loaded, that form is opened, or the screen is left if the user has
 * already been there. The FormsVisit flag tells the two cases apart; it lives in a service because
 * this screen may be built anew in between.
 */
import { computed, Directive, inject } from '@angular/core';
import type { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import type { JobEntity } from '../../model/job.entity';
import { FormsVisit } from './forms-visit';
import { JobFormsBase } from './job-forms.base';

interface FormGroup {
  header: string;
  links?: JobFormTemplateEntity[];
  disabled?: boolean;
}

/**
 * The forms that the job's next step waits for. A single one opens at once, and from the wizard the
 * way leads straight back to the job.
 */
@Directive()
export abstract class JobStepFormsBase extends JobFormsBase {
  private readonly visit = inject(FormsVisit);

  protected readonly groups = computed<FormGroup[]>(() => {
    const job = this.job();
    const links = job ? this.getForms(job) : [];
    // A link whose form was never made counts as still to be filled.
    const isFilled = ({ kolvaneForm, getLocked }: JobFormTemplateEntity) =>
      !!kolvaneForm && getLocked;
    return [
      { header: 'Job.FormsToBeFilled', links: links.filter((link) => !isFilled(link)) },
      { header: 'Job.FilledForms', links: links.filter(isFilled) },
      ...this.getEarlierForms(job),
    ];
  });

  /** Those of this step. */
  protected abstract getForms(job: JobEntity): JobFormTemplateEntity[];

  /**
   * A step with nothing before it keeps this empty answer.
   */
  protected getEarlierForms(_job: JobEntity | undefined): FormGroup[] {
    return [];
  }

  /**
   * With no form or with several, the screen stays and the user picks. With one, the flag decides:
   * without it, leaving the wizard would open the same form again and the user could not get back
   * to the job.
   */
  protected override async afterJobLoaded() {
    const job = this.job();
    const links = job ? this.getForms(job) : [];
    if (links.length !== 1) return;
    if (this.visit.fromForms) this.goBack();
    else await this.onJobFormTemplateSelected(links[0]);
  }

  /**
   * Set before the wizard opens, for a tap as well as for a form that opened by itself.
   */
  protected override onJobFormTemplateSelected(link: JobFormTemplateEntity): Promise<void> {
    this.visit.fromForms = true;
    return super.onJobFormTemplateSelected(link);
  }
}
