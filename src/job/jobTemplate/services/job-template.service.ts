import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { JobTemplateEntity } from '../model/job-template.entity';
import { JobTemplateApiService } from './job-template-api.service';
import { JobTemplateDatabaseService } from './job-template-database.service';

@Injectable({ providedIn: 'root' })
export class JobTemplateService extends BusinessBaseService<JobTemplateEntity> {
  protected readonly databaseService = inject(JobTemplateDatabaseService);
  protected readonly apiService = inject(JobTemplateApiService);

  /** The unit's templates for a type of component, without their job groups and resources. */
  searchForJobTemplates(
    text: string,
    componentTypeNo: string | null | undefined,
    unitGuid: string,
  ): Promise<JobTemplateEntity[]> {
    return this.databaseService.searchForJobTemplates(text, componentTypeNo, unitGuid);
  }

  searchForJobTemplatesCount(
    text: string,
    componentTypeNo: string | null | undefined,
    unitGuid: string,
  ): Promise<number> {
    return this.databaseService.searchForJobTemplatesCount(text, componentTypeNo, unitGuid);
  }
}
