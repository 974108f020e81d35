import { Entity } from 'typeorm';
import type { WarehouseEntity } from '@/job/warehouse/model/warehouse.entity';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityRelationModel } from '@/shared/model/entity-relation.model';
import { BelongsTo } from '@/shared/model/relations';
import type { ItemLocationEntity } from '@/stock/model/item-location.entity';
import type { ItemEntity } from './item.entity';

/** The stock of one item in one warehouse, at one location or at none. */
@Entity({ name: 'itemWarehouse' })
export class ItemWarehouseEntity extends EntityRelationModel {
  @BooleanColumn()
  standardWarehouse?: boolean | null;

  @NumberColumn()
  stock?: number | null;

  /** NULL for stock that lies at no location. */
  @TextColumn()
  locationNo?: string | null;

  @TextColumn()
  locationName?: string | null;

  @TextColumn()
  location?: string | null;

  @BelongsTo('item', 'guidForMainObject', { inverse: 'warehouses' })
  item?: ItemEntity | null;

  @BelongsTo('warehouse', 'guidForReferencedObject', { eager: true })
  warehouse?: WarehouseEntity | null;

  /** The location that `locationNo` names, attached by the stock queries. */
  itemLocation?: ItemLocationEntity | null;
}

/** What the stock list reads. So many lines are there in a moment only without what it does not show. */
export const STOCK_ROW = {
  item: ['guid', 'itemNo', 'name', 'measureUnitNo', 'standardSupplierItemNo'],
  line: ['guid', 'guidForReferencedObject', 'stock', 'locationNo', 'locationName'],
  warehouse: ['guid', 'warehouseNo', 'name'],
  location: ['guid'],
} as const;

export type StockLine = Pick<ItemWarehouseEntity, (typeof STOCK_ROW.line)[number]> & {
  warehouse?: Pick<WarehouseEntity, (typeof STOCK_ROW.warehouse)[number]> | null;
  itemLocation?: Pick<ItemLocationEntity, (typeof STOCK_ROW.location)[number]> | null;
};

export type StockItem = Pick<ItemEntity, (typeof STOCK_ROW.item)[number]> & {
  warehouses?: StockLine[];
};
