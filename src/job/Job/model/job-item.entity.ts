import { Entity } from 'typeorm';
import type { ItemEntity } from '@/job/item/model/item.entity';
import type { WarehouseEntity } from '@/job/warehouse/model/warehouse.entity';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import { isNullOrEmpty } from '@/tools/values';
import type { JobEntity } from './job.entity';

/** An item that a job is expected to use, or that belongs to its component. */
@Entity({ name: 'jobItem' })
export class JobItemEntity extends EntityBaseModel {
  @TextColumn()
  jobGuid?: string | null;

  @TextColumn()
  itemGuid?: string | null;

  @TextColumn()
  warehouseGuid?: string | null;

  @NumberColumn({ default: 0 })
  quantity?: number | null;

  @NumberColumn({ default: 0 })
  sparePartStock?: number | null;

  @TextColumn()
  locationNo?: string | null;

  @TextColumn()
  locationName?: string | null;

  @BooleanColumn()
  expectedItem?: boolean | null;

  @BooleanColumn()
  componentItem?: boolean | null;

  @TextColumn()
  itemNo?: string | null;

  @TextColumn()
  itemName?: string | null;

  @BelongsTo('job', 'jobGuid', { inverse: 'items' })
  job?: JobEntity | null;

  @BelongsTo('item', 'itemGuid', { eager: true })
  item?: ItemEntity | null;

  @BelongsTo('warehouse', 'warehouseGuid', { eager: true })
  warehouse?: WarehouseEntity | null;

  hasWarehouse(): boolean {
    return !isNullOrEmpty(this.warehouseGuid);
  }
}
