import { Injectable, inject } from '@angular/core';
import type { ForDeviceRequest } from '@/shared/api/request/for-device-request';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { WarehouseEntity } from '../model/warehouse.entity';
import { WarehouseApiService } from './warehouse-api.service';
import { WarehouseDatabaseService } from './warehouse-database.service';

@Injectable({ providedIn: 'root' })
export class WarehouseService extends BusinessBaseService<WarehouseEntity> {
  protected readonly databaseService = inject(WarehouseDatabaseService);
  protected readonly apiService = inject(WarehouseApiService);
  private readonly units = inject(UnitService);

  /** The warehouses of the selected unit. */
  async getStockWarehouses(text?: string | null): Promise<WarehouseEntity[]> {
    const { guid } = await this.units.getSelectedUnit();
    return guid ? this.databaseService.getStockWarehouses(guid, text) : [];
  }

  getWarehousesOfUnit(unitGuid: string): Promise<WarehouseEntity[]> {
    return this.databaseService.getStockWarehouses(unitGuid);
  }

  /** Like `searchAndConfirmForUnit`, for all units on the device. */
  async searchAcrossUnitsAndConfirm(
    request: ForDeviceRequest,
    includeSubObjects = false,
    forceDelete = false,
    onFetched?: (rows: WarehouseEntity[]) => void | Promise<void>,
  ): Promise<WarehouseEntity[]> {
    request.fullSynchronization ||= forceDelete;
    const units = await this.units.getAll();
    return this.apiService.searchAcrossUnitsAndConfirm(
      request,
      units,
      includeSubObjects,
      async (rows) => {
        await onFetched?.(rows);
        const old = request.fullSynchronization ? this.databaseService.deleteAllStatements() : [];
        return this.storeReadable(rows, old);
      },
    );
  }
}
