/*
 * Points the shared API base at the server's Items controller. The columns for a search are picked
 * from the versioned list by columnsOfServer at each read, not once when the service is
 * constructed.
 */
import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import { columnsOfServer, type VersionedColumns } from '@/shared/api/search/versioned-columns';
import type { ItemEntity } from '../model/item.entity';

const COLUMNS: VersionedColumns = [
  ['', ['ItemNo', 'Name', 'measureUnitNo', 'measureUnitName']],
  ['5.15.23', ['StandardSupplierItemNo', 'trackExpiry', 'trackedItem']],
  ['5.15.28', ['qrCode']],
];

@Injectable({ providedIn: 'root' })
export class ItemApiService extends ApiBaseService<ItemEntity> {
  protected readonly apiControllerName = 'Items';
  protected readonly entityNameKey = 'Item.Item';

  protected get searchColumnsForEntity() {
    return columnsOfServer(COLUMNS);
  }
}
