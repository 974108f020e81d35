import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { newGuid } from '@/tools/guid';
import { ShowJobsOnMapTemplateEntity } from '../model/show-jobs-on-map-template.entity';
import { ShowJobsOnMapTemplateApiService } from './show-jobs-on-map-template-api.service';
import { ShowJobsOnMapTemplateDatabaseService } from './show-jobs-on-map-template-database.service';

/** The server's page that shows jobs on a map. */
@Injectable({ providedIn: 'root' })
export class ShowJobsOnMapTemplateService extends BusinessBaseService<ShowJobsOnMapTemplateEntity> {
  protected readonly databaseService = inject(ShowJobsOnMapTemplateDatabaseService);
  protected readonly apiService = inject(ShowJobsOnMapTemplateApiService);

  retrieveShowJobsOnMapTemplate(): Promise<{ content?: string } | null> {
    return this.apiService.retrieveShowJobsOnMapTemplate();
  }

  getShowJobsOnMapTemplate(): Promise<ShowJobsOnMapTemplateEntity | undefined> {
    return this.databaseService.fetchOne();
  }

  /** The device keeps one. */
  async storeTemplate(template: string): Promise<void> {
    const stored = await this.getShowJobsOnMapTemplate();
    const record = stored ?? Object.assign(new ShowJobsOnMapTemplateEntity(), { guid: newGuid() });
    await this.updateOrInsertEntity(Object.assign(record, { template }));
  }
}
