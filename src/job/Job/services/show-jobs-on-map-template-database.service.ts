import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { ShowJobsOnMapTemplateEntity } from '../model/show-jobs-on-map-template.entity';

/** Holds one row at most. */
@Injectable({ providedIn: 'root' })
export class ShowJobsOnMapTemplateDatabaseService extends BaseDatabaseEntity<ShowJobsOnMapTemplateEntity> {
  readonly dbTableName = 'showJobsOnMapTemplate';
  readonly newAble = ShowJobsOnMapTemplateEntity;
}
