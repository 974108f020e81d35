import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { ItemLocationEntity } from '../model/item-location.entity';

@Injectable({ providedIn: 'root' })
export class ItemLocationApiService extends ApiBaseService<ItemLocationEntity> {
  protected readonly apiControllerName = 'ItemLocations';
  protected readonly entityNameKey = 'Stock.Location';
  protected readonly searchColumnsForEntity = [
    'itemLocationNo',
    'name',
    'parentLocationGuid',
    'parentLocationNo',
    'parentLocationName',
    'warehouseGuid',
    'warehouseNo',
    'warehouseName',
  ];
}
