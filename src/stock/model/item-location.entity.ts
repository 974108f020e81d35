import { Entity } from 'typeorm';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** A shelf, rack or bin; locations form a tree in each warehouse. */
@Entity({ name: 'itemLocation' })
export class ItemLocationEntity extends EntityBaseModel {
  @TextColumn()
  itemLocationNo?: string | null;

  @TextColumn()
  name?: string | null;

  /** NULL or the all-zero guid for a location directly in its warehouse. */
  @TextColumn()
  parentLocationGuid?: string | null;

  @TextColumn()
  parentLocationNo?: string | null;

  @TextColumn()
  parentLocationName?: string | null;

  @TextColumn()
  warehouseGuid?: string | null;

  @TextColumn()
  warehouseNo?: string | null;

  @TextColumn()
  warehouseName?: string | null;

  /** Not in use: the key-value store holds the favourites. */
  @BooleanColumn({ default: false })
  favorite?: boolean | null;
}
