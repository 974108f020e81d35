import { Entity } from 'typeorm';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { HasMany } from '@/shared/model/relations';
import type { ItemWarehouseEntity } from './item-warehouse.entity';

/** A spare part or material of the item master. */
@Entity({ name: 'item' })
export class ItemEntity extends EntityBaseModel {
  @TextColumn()
  itemNo?: string | null;

  @TextColumn()
  name?: string | null;

  @TextColumn()
  measureUnitNo?: string | null;

  @TextColumn()
  measureUnitName?: string | null;

  @TextColumn()
  standardSupplierItemNo?: string | null;

  /** The stock of such an item, or of a tracked one, is not adjusted on the device. */
  @BooleanColumn()
  trackExpiry?: boolean | null;

  @BooleanColumn()
  trackedItem?: boolean | null;

  // These four are filled by the item search of a job alone.
  @BooleanColumn({ select: false })
  expectedItem?: boolean | null;

  @NumberColumn({ select: false })
  expectedQuantity?: number | null;

  @BooleanColumn({ select: false })
  componentItem?: boolean | null;

  @NumberColumn({ select: false })
  componentQuantity?: number | null;

  @TextColumn()
  qrCode?: string | null;

  @HasMany('itemWarehouse', 'item', { eager: true })
  warehouses?: ItemWarehouseEntity[];
}
