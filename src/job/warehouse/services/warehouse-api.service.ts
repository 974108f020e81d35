import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { ForDeviceRequest } from '@/shared/api/request/for-device-request';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import type { WarehouseEntity } from '../model/warehouse.entity';

@Injectable({ providedIn: 'root' })
export class WarehouseApiService extends ApiBaseService<WarehouseEntity> {
  protected readonly apiControllerName = 'Warehouses';
  protected readonly entityNameKey = 'Stock.Warehouse';
  protected readonly searchColumnsForEntity = ['warehouseNo', 'name'];

  /** Like `searchAndConfirm`, for several units in one request. */
  searchAcrossUnitsAndConfirm(
    request: ForDeviceRequest,
    units: readonly UnitEntity[],
    includeSubObjects: boolean,
    store: (rows: WarehouseEntity[]) => Promise<void>,
  ): Promise<WarehouseEntity[]> {
    const definition = this.deviceSearch(request, includeSubObjects)
      .SearchByList(
        'unitGuid',
        units.map((unit) => unit.guid),
      )
      .Create();
    return this.storeAndConfirm(request, this.postAppRequest(definition), undefined, store);
  }
}
