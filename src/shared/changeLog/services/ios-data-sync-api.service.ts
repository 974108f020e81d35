import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { ChangeRequestObject } from '../model/change-request-object.entity';

/** Resets what the server believes this device to hold. */
@Injectable({ providedIn: 'root' })
export class IosDataSyncApiService extends ApiBaseService {
  protected readonly apiControllerName = 'IosDataSync';
  protected readonly entityNameKey = 'Settings.Settings';
  protected readonly searchColumnsForEntity = [];

  resetIosDataSyncTable(
    objects: ChangeRequestObject[],
    unitNo: string | null | undefined,
    deviceGuid: string | undefined,
  ): Promise<unknown> {
    const objectGuids = objects.map((object) => object.objectGuid);
    const path = `${this.apiControllerName}/ResetObjectIosDataSync`;
    return this.post(path, { deviceGuid, objectGuids }, unitNo);
  }
}
