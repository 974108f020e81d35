import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { StockMovementEntity } from '../model/stock-movement.entity';

@Injectable({ providedIn: 'root' })
export class StockMovementApiService extends ApiBaseService<StockMovementEntity> {
  protected readonly apiControllerName = 'Items';
  protected readonly entityNameKey = 'Stock.Movement';
  protected readonly searchColumnsForEntity = [];

  moveStock(movement: StockMovementEntity, unitNo?: string | null): Promise<unknown> {
    return this.submit('Items/appSubmitStockMovement', movement, unitNo);
  }
}
