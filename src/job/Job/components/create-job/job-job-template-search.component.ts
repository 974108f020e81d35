import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import type { JobTemplateEntity } from '@/job/jobTemplate/model/job-template.entity';
import { JobTemplateService } from '@/job/jobTemplate/services/job-template.service';
import type { JobEntity } from '../../model/job.entity';
import { clearJobTemplate, setJobTemplate } from '../../services/job-draft';
import { JobPickerBase, pickerImports, type NumberAndName } from './job-picker.base';

/** The ready-made jobs for the component of a new job. */
@Component({
  selector: 'job-jobtemplate-search',
  imports: pickerImports,
  templateUrl: './job-picker.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobJobTemplateSearchComponent extends JobPickerBase<JobTemplateEntity> {
  protected readonly heading = 'Job.SelectJobTemplate';
  protected readonly records = 'Job.JobTemplate';
  protected readonly service = inject(JobTemplateService);
  protected override readonly picksOne = true;

  protected override countAll({ componentTypeNo, unitGuid }: JobEntity) {
    return this.service.searchForJobTemplatesCount('', componentTypeNo, unitGuid ?? '');
  }

  protected override find(text: string, { componentTypeNo, unitGuid }: JobEntity) {
    return this.service.searchForJobTemplates(text, componentTypeNo, unitGuid ?? '');
  }

  protected describe({ templateNo, templateName }: JobTemplateEntity): NumberAndName {
    return [templateNo, templateName];
  }

  protected isPicked({ guid }: JobTemplateEntity, { jobTemplateGuid }: JobEntity) {
    return guid === jobTemplateGuid;
  }

  protected async pick({ guid }: JobTemplateEntity, job: JobEntity) {
    const template = await this.service.getByGuidComplete(guid);
    clearJobTemplate(job);
    if (template) setJobTemplate(job, template);
  }

  protected unpick(_template: JobTemplateEntity, job: JobEntity) {
    clearJobTemplate(job);
  }
}
