import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { ChangeRequestObject } from '../model/change-request-object.entity';

/** The reset list: records of the server whose local state is stale. */
@Injectable({ providedIn: 'root' })
export class ChangeRequestObjectDatabaseService extends BaseDatabaseEntity<ChangeRequestObject> {
  readonly dbTableName = 'changeRequestObject';
  readonly newAble = ChangeRequestObject;
}
