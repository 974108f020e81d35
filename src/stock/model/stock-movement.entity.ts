import { Entity } from 'typeorm';
import type { ItemEntity } from '@/job/item/model/item.entity';
import { RealColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';

/** A quantity of an item sent from one stock line to a warehouse of a unit. */
@Entity({ name: 'stockMovement' })
export class StockMovementEntity extends EntityBaseModel {
  @TextColumn()
  itemGuid?: string | null;

  @TextColumn()
  originWarehouseGuid?: string | null;

  @TextColumn()
  originItemLocationGuid?: string | null;

  @TextColumn()
  originUnitGuid?: string | null;

  @TextColumn()
  destinationWarehouseGuid?: string | null;

  @TextColumn()
  destinationUnitGuid?: string | null;

  @RealColumn()
  stockQuantity?: number | null;

  @BelongsTo('item', 'itemGuid')
  item?: ItemEntity | null;
}
