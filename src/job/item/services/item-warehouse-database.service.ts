import { Injectable } from '@angular/core';
import type { SelectQueryBuilder } from 'typeorm';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { statement, where, type SqlCondition, type SqlStatement } from '@/tools/database/sql';
import { isNullOrUndefined } from '@/tools/values';
import { ItemWarehouseEntity } from '../model/item-warehouse.entity';

/** Stock lines; a search through many of them starts from their items. */
@Injectable({ providedIn: 'root' })
export class ItemWarehouseDatabaseService extends BaseDatabaseEntity<ItemWarehouseEntity> {
  readonly dbTableName = 'itemWarehouse';
  readonly newAble = ItemWarehouseEntity;

  override selectFullyPopulatedData(
    condition?: SqlCondition,
  ): SelectQueryBuilder<ItemWarehouseEntity> {
    return super
      .selectFullyPopulatedData(condition)
      .leftJoinAndSelect('itemWarehouse.warehouse', 'warehouse');
  }

  /** Without a location it is the stock that lies at none. */
  getLine(
    itemGuid: string,
    warehouseGuid: string,
    locationNo?: string | null,
  ): Promise<ItemWarehouseEntity | undefined> {
    const atLocation = isNullOrUndefined(locationNo) ? 'IS NULL' : '= :locationNo';
    return this.fetchOne(
      where(
        `itemWarehouse.guidForMainObject = :itemGuid
          AND itemWarehouse.guidForReferencedObject = :warehouseGuid
          AND itemWarehouse.locationNo ${atLocation}`,
        { itemGuid, warehouseGuid, locationNo },
      ),
    );
  }

  stockStatement(guid: string, stock: number): SqlStatement {
    return statement('UPDATE itemWarehouse SET stock = ? WHERE guid = ?', stock, guid);
  }
}
