import { Entity } from 'typeorm';
import {
  BooleanColumn,
  DateColumn,
  NumberColumn,
  RealColumn,
  TextColumn,
} from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import type { CounterEntity } from './counter.entity';

/** A reading entered on the device; it goes once the server has accepted it. */
@Entity({ name: 'counterHistory' })
export class CounterHistoryEntity extends EntityBaseModel {
  /** Never set, but part of what the server receives. */
  @NumberColumn()
  idSeq?: number | null;

  @TextColumn()
  counterGuid?: string | null;

  @TextColumn()
  counterNo?: string | null;

  @RealColumn()
  value?: number | null;

  /** Midnight of the day to which the reading applies. */
  @DateColumn()
  valueDate?: string | null;

  @TextColumn()
  remark?: string | null;

  @BooleanColumn({ nullable: false, default: false })
  createdOnClient?: boolean;

  @DateColumn()
  createTimeStamp?: string | null;

  @BelongsTo('counter', 'counterGuid', { inverse: 'counterHistory' })
  counter?: CounterEntity | null;

  @BelongsTo('unit', 'unitGuid')
  unit?: UnitEntity | null;
}
