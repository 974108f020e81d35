import { Injectable, inject } from '@angular/core';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import type { SqlStatement } from '@/tools/database/sql';
import type { ItemWarehouseEntity } from '../model/item-warehouse.entity';
import { ItemWarehouseDatabaseService } from './item-warehouse-database.service';

/** The stock of one item at one place. The lines come from the server with their items. */
@Injectable({ providedIn: 'root' })
export class ItemWarehouseService extends LocalBusinessService<
  ItemWarehouseEntity,
  ItemWarehouseDatabaseService
> {
  protected readonly databaseService = inject(ItemWarehouseDatabaseService);

  /** Without a location it is the stock that lies at none. */
  getLine(
    itemGuid: string,
    warehouseGuid: string,
    locationNo?: string | null,
  ): Promise<ItemWarehouseEntity | undefined> {
    return this.databaseService.getLine(itemGuid, warehouseGuid, locationNo);
  }

  /**
   * Gives the line its new stock, in one `batch` with the record of what the user did. The server's
   * figure takes its place when the item is fetched again.
   */
  stockStatement({ guid }: ItemWarehouseEntity, stock: number): SqlStatement {
    return this.databaseService.stockStatement(guid, stock);
  }
}
