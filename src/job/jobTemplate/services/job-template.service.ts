import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { JobTemplateEntity } from '../model/job-template.entity';
import { JobTemplateApiService } from './job-template-api.service';
import { JobTemplateDatabaseService } from './job-template-database.service';

@Injectable({ providedIn: 'root' })
export class JobTemplateService extends BusinessBaseService<JobTemplateEntity> {
  protected readonly databaseService = inject(JobTemplateDatabaseService);
  protected readonly apiService = inject(JobTemplateApiService);
}
