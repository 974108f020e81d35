import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import type { SqlCondition, SqlStatement } from '@/tools/database/sql';
import type { FoundRows } from '@/tools/found-rows';
import type { ItemWarehouseEntity, StockItem } from '../model/item-warehouse.entity';
import type { ItemEntity } from '../model/item.entity';
import { ItemApiService } from './item-api.service';
import { ItemDatabaseService } from './item-database.service';

@Injectable({ providedIn: 'root' })
export class ItemService extends BusinessBaseService<ItemEntity, ItemDatabaseService> {
  protected readonly databaseService = inject(ItemDatabaseService);
  protected readonly apiService = inject(ItemApiService);
  private readonly units = inject(UnitService);

  searchLikeForJob(
    text: string,
    condition: SqlCondition | undefined,
    qrSearch: boolean,
    jobGuid: string,
  ): Promise<FoundRows<ItemEntity>> {
    return this.databaseService.searchLikeForJob(text, condition, qrSearch, jobGuid);
  }

  /** The stock lines of all these items in one go. */
  getItemWarehouses(itemGuids: readonly string[]): Promise<ItemWarehouseEntity[]> {
    return this.databaseService.getItemWarehouses(itemGuids);
  }

  getItemsForWarehouse(
    warehouseGuid: string | null | undefined,
    locationNo: string | null | undefined,
    text?: string | null,
    qrSearch = false,
  ): Promise<StockItem[]> {
    return this.databaseService.getItemsForWarehouse(warehouseGuid, locationNo, text, qrSearch);
  }

  getItemWithWarehouses(guid: string): Promise<ItemEntity | undefined> {
    return this.databaseService.getItemWithWarehouses(guid);
  }

  /** Items count as the selected unit's, whichever unit the server names. */
  protected override async storeReceived(
    items: ItemEntity[],
    removeOld: SqlStatement[],
  ): Promise<void> {
    const { guid: unitGuid } = await this.units.getSelectedUnit();
    for (const item of items) item.unitGuid = unitGuid;
    return super.storeReceived(items, removeOld);
  }
}
