import { Entity } from 'typeorm';
import { BooleanColumn, RealColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

export type StockAdjustmentType = 'WriteDownStock' | 'StockTake' | 'WriteUpStock';

/** A correction of one stock line; unsaved, the card on which the user enters it. */
@Entity({ name: 'stockAdjustment' })
export class StockAdjustmentEntity extends EntityBaseModel {
  @TextColumn()
  warehouseNo?: string | null;

  @TextColumn()
  warehouseName?: string | null;

  @TextColumn()
  itemLocationNo?: string | null;

  @TextColumn()
  itemLocationName?: string | null;

  @RealColumn()
  quantity?: number | null;

  @RealColumn({ default: 0 })
  price?: number | null;

  @TextColumn()
  stockAdjustmentType?: StockAdjustmentType | null;

  @BooleanColumn({ default: true })
  fromKolvaneApp?: boolean | null;

  @TextColumn()
  description?: string | null;

  @TextColumn()
  itemNo?: string | null;

  // What the card shows.
  stock?: number | null;
  oldStockValue?: number | null;
  itemName?: string | null;
  supplierItemNo?: string | null;
  measureUnitNo?: string | null;
  /** An adjustment has been saved on this card. */
  showNewStockValue = false;
}
