import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { ShowJobsOnMapTemplateEntity } from '../model/show-jobs-on-map-template.entity';

@Injectable({ providedIn: 'root' })
export class ShowJobsOnMapTemplateApiService extends ApiBaseService<ShowJobsOnMapTemplateEntity> {
  protected readonly apiControllerName = 'Jobs';
  protected readonly entityNameKey = 'Job.Job';
  protected readonly searchColumnsForEntity = [];

  retrieveShowJobsOnMapTemplate(): Promise<{ content?: string } | null> {
    return this.apiService.get(this, 'Jobs/appRequest/showJobsOnMapTemplate');
  }
}
