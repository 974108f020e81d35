import { Entity } from 'typeorm';
import { BooleanColumn, DateColumn, RealColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { HasMany } from '@/shared/model/relations';
import { isNullOrUndefined } from '@/tools/values';
import type { MeasurementHistoryEntity } from './measurement-history.entity';

/** A measuring point. */
@Entity({ name: 'measurement' })
export class MeasurementEntity extends EntityBaseModel {
  @TextColumn()
  measurementNo?: string | null;

  @TextColumn()
  name?: string | null;

  @TextColumn()
  description?: string | null;

  @TextColumn()
  remarks?: string | null;

  @TextColumn()
  unitOfMeasurement?: string | null;

  /** A text in databases that older versions made. */
  @RealColumn()
  latestReading?: number | string | null;

  @DateColumn()
  latestReadingDate?: string | null;

  @TextColumn()
  latestReadingPeriod?: string | null;

  @TextColumn()
  latestReadingRemark?: string | null;

  /** Name of the format in which a reading's period is written, such as "MonthlyConsumption". */
  @TextColumn()
  measurementTypeFormat?: string | null;

  @BooleanColumn()
  measurementTypeReadingPeriodMandatory?: boolean | null;

  @HasMany('measurementHistory', 'measurement')
  measurementHistory?: MeasurementHistoryEntity[];

  get hasLatestReading(): boolean {
    return !isNullOrUndefined(this.latestReading);
  }
}
