import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { FormStatus } from '@/shared/model/types';
import { UserService } from '@/shared/user/services/user.service';
import { tellChanged } from '@/tools/changes';
import { isNullOrEmpty, isNullOrUndefined, isTrue } from '@/tools/values';
import { KolvaneFormField, type FieldValue } from '../model/kolvane-form-field';
import type { KolvaneFormEntity } from '../model/kolvane-form.entity';
import { JobFormTemplateService } from './job-form-template.service';

/** What a form's job gives to a field, by the field's tag. */
const JOB_VALUES: Readonly<Record<string, (job: JobEntity) => string | null | undefined>> = {
  JobNo: (job) => job.jobNo,
  JobName: (job) => job.name,
  JobDescription: (job) => job.text,
  JobComponentNo: (job) => job.componentNo,
  JobComponentName: (job) => job.componentName,
  Subject: ({ jobNo, name }) => [jobNo, name].filter(Boolean).join(' '),
};

/** Locked forms are only read: submitted ones, and those that were fetched for viewing. */
export function isReadOnlyForm(form: KolvaneFormEntity): boolean {
  return form.status !== FormStatus.Open || isTrue(form.forceSubmitted) || !!form.onlineForm;
}

/** What becomes of a field before the user sees it, and before the form may be submitted. */
@Injectable({ providedIn: 'root' })
export class FormFieldService {
  private readonly users = inject(UserService);
  private readonly jobFormTemplates = inject(JobFormTemplateService);
  private readonly translate = inject(TranslateService);

  /** Fills the field where its value comes from elsewhere, and tells what is wrong with it. */
  async prepare(field: KolvaneFormField, form: KolvaneFormEntity): Promise<void> {
    this.judge(field, form);
    await this.HandleSpecialTags(field, form);
  }

  /** For every change that the user makes. */
  ValidateField(field: KolvaneFormField, form: KolvaneFormEntity): void {
    KolvaneFormField.SetModified(true, field);
    this.judge(field, form);
  }

  private async HandleSpecialTags(field: KolvaneFormField, form: KolvaneFormEntity): Promise<void> {
    if (field.Value || !field.Tag) return;
    const value = await this.valueOfTag(field.Tag, form);
    // What the user has typed meanwhile stays.
    if (isNullOrUndefined(value) || field.Value) return;
    Object.assign(field, { Value: value, ValueChanged: true });
    tellChanged(field);
    this.judge(field, form);
  }

  private judge(field: KolvaneFormField, form: KolvaneFormEntity): void {
    if (!isReadOnlyForm(form)) KolvaneFormField.SetErrorMessage(this.translate, field);
  }

  private async valueOfTag(tag: string, form: KolvaneFormEntity): Promise<FieldValue | undefined> {
    if (tag === 'FormReportDate') return form.reportDate;
    // Who only reads a form has not reported anything.
    if (tag === 'FormReportedBy' && isReadOnlyForm(form)) return undefined;
    if (tag === 'FormReportedBy') return (await this.users.getLoggedInUser())?.noName;
    const valueOf = Object.hasOwn(JOB_VALUES, tag) ? JOB_VALUES[tag] : undefined;
    const job = valueOf && (await this.getJob(form));
    return job && valueOf?.(job);
  }

  /** The job for which the form was made. */
  private async getJob({ jobFormTemplateGuid }: KolvaneFormEntity) {
    if (isNullOrEmpty(jobFormTemplateGuid)) return undefined;
    return (await this.jobFormTemplates.getByGuid(jobFormTemplateGuid))?.job;
  }
}
