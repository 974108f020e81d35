import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { ShowJobsOnMapTemplateEntity } from '../model/show-jobs-on-map-template.entity';
import { ShowJobsOnMapTemplateApiService } from './show-jobs-on-map-template-api.service';
import { ShowJobsOnMapTemplateDatabaseService } from './show-jobs-on-map-template-database.service';

/** The server's page that shows jobs on a map. */
@Injectable({ providedIn: 'root' })
export class ShowJobsOnMapTemplateService extends BusinessBaseService<ShowJobsOnMapTemplateEntity> {
  protected readonly databaseService = inject(ShowJobsOnMapTemplateDatabaseService);
  protected readonly apiService = inject(ShowJobsOnMapTemplateApiService);

  databaseServiceExposed() {
    return this.databaseService;
  }

  retrieveShowJobsOnMapTemplate(): Promise<{ content: string }> {
    return this.apiService.retrieveShowJobsOnMapTemplate();
  }

  getShowJobsOnMapTemplate(): Promise<ShowJobsOnMapTemplateEntity | undefined> {
    return this.databaseService.fetchOne();
  }
}
