import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { ItemLocationEntity } from '../model/item-location.entity';
import { ItemLocationApiService } from './item-location-api.service';
import { ItemLocationDatabaseService } from './item-location-database.service';

/** The shelves, racks and bins in which stock lies. */
@Injectable({ providedIn: 'root' })
export class ItemLocationService extends BusinessBaseService<
  ItemLocationEntity,
  ItemLocationDatabaseService
> {
  protected readonly databaseService = inject(ItemLocationDatabaseService);
  protected readonly apiService = inject(ItemLocationApiService);

  getItemLocationForWarehouse(
    warehouseGuid: string | null | undefined,
    searchString?: string | null,
    qrSearch = false,
  ): Promise<ItemLocationEntity[]> {
    return this.databaseService.getItemLocationForWarehouse(warehouseGuid, searchString, qrSearch);
  }

  getFavoriteItemLocations(
    searchString: string | null | undefined,
    itemLocationGuids: readonly string[],
    qrSearch = false,
  ): Promise<ItemLocationEntity[]> {
    return this.databaseService.getItemLocationFavorites(searchString, itemLocationGuids, qrSearch);
  }
}
