import { Entity } from 'typeorm';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

@Entity({ name: 'warehouse' })
export class WarehouseEntity extends EntityBaseModel {
  @TextColumn({ nullable: false })
  warehouseNo!: string;

  @TextColumn()
  name?: string | null;

  /** The picker's mark for the chosen warehouse. */
  selectedInList?: boolean;
}
