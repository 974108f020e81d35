import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { allOf, where } from '@/tools/database/sql';
import { WarehouseEntity } from '../model/warehouse.entity';

@Injectable({ providedIn: 'root' })
export class WarehouseDatabaseService extends BaseDatabaseEntity<WarehouseEntity> {
  readonly dbTableName = 'warehouse';
  readonly newAble = WarehouseEntity;

  getStockWarehouses(unitGuid: string, text?: string | null): Promise<WarehouseEntity[]> {
    const isOfUnit = where('warehouse.unitGuid = :unitGuid', { unitGuid });
    const matches = this.getSearchLikeExpression(text ?? '');
    return this.fetch(allOf(isOfUnit, matches), 'warehouse.warehouseNo');
  }

  protected override getSearchColumns() {
    return ['warehouseNo', 'name'];
  }
}
