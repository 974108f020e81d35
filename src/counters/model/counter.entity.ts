import { Entity } from 'typeorm';
import { DateColumn, NumberColumn, RealColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo, HasMany } from '@/shared/model/relations';
import { isNullOrUndefined } from '@/tools/values';
import type { CounterHistoryEntity } from './counter-history.entity';
import type { CounterTypeEntity } from './counter-type.entity';

/** A cumulative value, such as running hours. */
@Entity({ name: 'counter' })
export class CounterEntity extends EntityBaseModel {
  @TextColumn()
  counterNo?: string | null;

  @TextColumn()
  name?: string | null;

  /** The place in the counter list. */
  @NumberColumn()
  order?: number | null;

  /** 0 and NULL set no limit. */
  @RealColumn()
  maxValue?: number | null;

  // The latest reading that the device knows, its own included.
  @RealColumn()
  latestReading?: number | null;

  @DateColumn()
  latestReadingDate?: string | null;

  @TextColumn()
  latestReadingRemark?: string | null;

  // The latest reading as the server last sent it.
  @RealColumn()
  latestReadingFromAPI?: number | null;

  @DateColumn()
  latestReadingDateFromAPI?: string | null;

  @TextColumn()
  latestReadingRemarkFromAPI?: string | null;

  @RealColumn()
  averageChangePerDay?: number | null;

  @TextColumn()
  counterTypeGuid?: string | null;

  @BelongsTo('counterType', 'counterTypeGuid')
  counterType?: CounterTypeEntity | null;

  @HasMany('counterHistory', 'counter')
  counterHistory?: CounterHistoryEntity[];

  get hasLatestReading(): boolean {
    return !isNullOrUndefined(this.latestReading);
  }
}
