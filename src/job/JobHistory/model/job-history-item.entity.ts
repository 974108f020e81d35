import { Entity } from 'typeorm';
import type { ItemEntity } from '@/job/item/model/item.entity';
import type { WarehouseEntity } from '@/job/warehouse/model/warehouse.entity';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import { isNullOrEmpty } from '@/tools/values';
import type { JobHistoryEntity } from './job-history.entity';

/** An item used on a registration, per warehouse and location. */
@Entity({ name: 'jobHistoryItem' })
export class JobHistoryItemEntity extends EntityBaseModel {
  @TextColumn()
  jobHistoryGuid?: string | null;

  @TextColumn()
  itemGuid?: string | null;

  /** Empty for an item that was not taken from stock. */
  @TextColumn()
  warehouseGuid?: string | null;

  @BooleanColumn({ nullable: false, default: false })
  createdOnClient?: boolean;

  @NumberColumn({ default: 0 })
  estimatedQuantity?: number | null;

  @NumberColumn({ default: 0 })
  quantity?: number | null;

  @NumberColumn({ default: 0 })
  quantityFromStock?: number | null;

  /** The quantity as last received from the server. */
  @NumberColumn({ default: 0 })
  apiQuantity?: number | null;

  @TextColumn()
  locationNo?: string | null;

  @TextColumn()
  locationName?: string | null;

  /** Free text, shown where the installation has no spare-part locations. */
  @TextColumn()
  location?: string | null;

  @TextColumn()
  itemNo?: string | null;

  @TextColumn()
  itemName?: string | null;

  @BelongsTo('jobHistory', 'jobHistoryGuid', { inverse: 'items' })
  jobHistory?: JobHistoryEntity | null;

  @BelongsTo('item', 'itemGuid', { eager: true })
  item?: ItemEntity | null;

  @BelongsTo('warehouse', 'warehouseGuid', { eager: true })
  warehouse?: WarehouseEntity | null;

  hasWarehouse(): boolean {
    return !isNullOrEmpty(this.warehouseGuid);
  }
}
