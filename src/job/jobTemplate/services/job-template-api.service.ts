import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { JobTemplateEntity } from '../model/job-template.entity';

@Injectable({ providedIn: 'root' })
export class JobTemplateApiService extends ApiBaseService<JobTemplateEntity> {
  protected readonly apiControllerName = 'JobTemplates';
  protected readonly entityNameKey = 'Job.JobTemplate';
  protected readonly searchColumnsForEntity = [
    'TemplateNo',
    'TemplateName',
    'JobName',
    'JobText',
    'ComponentTypeNos',
  ];
}
