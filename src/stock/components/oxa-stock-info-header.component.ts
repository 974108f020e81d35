import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import type { StockAdjustmentEntity } from '../model/stock-adjustment.entity';

/** Which item it is, where it lies, and how much of it there is. */
@Component({
  selector: 'oxa-stock-info-header',
  imports: [DecimalPipe, IonIcon, NoNamePipe, TranslatePipe],
  template: `
    <p>
      <strong>{{ 'Item.Item' | translate }}:</strong> {{ stockAdjust().itemNo }}
    </p>
    <p class="name">{{ stockAdjust().itemName }}</p>
    @if (stockAdjust().supplierItemNo) {
      <p>
        <strong>{{ 'Stock.SupplierItemNo' | translate }}:</strong>
        {{ stockAdjust().supplierItemNo }}
      </p>
    }
    @if (showWarehouse()) {
      <p>
        <strong>{{ 'Stock.Warehouse' | translate }}:</strong>
        {{ stockAdjust().warehouseNo | noname: stockAdjust().warehouseName }}
      </p>
    }
    @if (stockAdjust().itemLocationNo) {
      <p>
        <strong>{{ 'Stock.Location' | translate }}:</strong>
        {{ stockAdjust().itemLocationNo | noname: stockAdjust().itemLocationName }}
      </p>
    }
    <p>
      <strong>{{ 'Item.Stock' | translate }}:</strong>
      {{ stockAdjust().oldStockValue | number: '1.0-9' }} {{ stockAdjust().measureUnitNo }}
    </p>
    @if (stockAdjust().showNewStockValue) {
      <p class="new-stock">
        <strong>{{ 'Stock.NewStockValue' | translate }}:</strong>
        {{ stockAdjust().stock | number: '1.0-9' }} {{ stockAdjust().measureUnitNo }}
      </p>
    }
    @if (!canAdjustStock()) {
      <ion-icon src="./assets/images/exclamation_red.svg" aria-hidden="true" />
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      padding: 0.75rem var(--gap);
      color: var(--text);
      font-size: 1rem;
    }

    p {
      margin: 0 0 0.125rem;
    }

    strong {
      font-weight: 600;
    }

    .name {
      white-space: pre-line;
    }

    .new-stock {
      color: var(--link);
    }

    ion-icon {
      position: absolute;
      inset-inline-end: var(--gap);
      bottom: 0.75rem;
      font-size: 2rem;
    }
  `,
  host: { 'aria-live': 'polite' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OxaStockInfoHeaderComponent {
  readonly stockAdjust = input.required<StockAdjustmentEntity>();
  readonly canAdjustStock = input(true);
  readonly showWarehouse = input(false);
}
