import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { StockAdjustmentEntity } from '../model/stock-adjustment.entity';

@Injectable({ providedIn: 'root' })
export class StockAdjustmentApiService extends ApiBaseService<StockAdjustmentEntity> {
  protected readonly apiControllerName = 'Items/';
  protected readonly entityNameKey = 'Stock.Adjustment';
  protected readonly searchColumnsForEntity = [];

  adjustStock(adjustment: StockAdjustmentEntity, unitNo?: string | null): Promise<unknown> {
    const itemNo = encodeURIComponent(adjustment.itemNo ?? '');
    const path = `${this.apiControllerName}${itemNo}/adjuststock`;
    return this.submit(path, adjustment, unitNo);
  }
}
