import { Entity } from 'typeorm';
import { BooleanColumn, DateColumn, RealColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { MeasurementEntity } from './measurement.entity';

/** A reading entered on the device; it goes once the server has accepted it. */
@Entity({ name: 'measurementHistory' })
export class MeasurementHistoryEntity extends EntityBaseModel {
  @TextColumn()
  measurementGuid?: string | null;

  @RealColumn()
  value?: number | null;

  /** Midnight of the day to which the reading applies. */
  @DateColumn()
  valueDate?: string | null;

  @TextColumn()
  remark?: string | null;

  @TextColumn()
  readingPeriod?: string | null;

  @BooleanColumn({ nullable: false, default: false })
  createdOnClient?: boolean;

  @DateColumn()
  createTimeStamp?: string | null;

  @BelongsTo('measurement', 'measurementGuid', { inverse: 'measurementHistory' })
  measurement?: MeasurementEntity | null;
}
