import { Entity } from 'typeorm';
import { RealColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** The measuring unit of counters, and the limits against which a new reading is judged. */
@Entity({ name: 'counterType' })
export class CounterTypeEntity extends EntityBaseModel {
  @TextColumn()
  counterTypeNo?: string | null;

  @TextColumn()
  name?: string | null;

  @TextColumn()
  measuringUnit?: string | null;

  /** The highest acceptable increase per day. */
  @RealColumn()
  maxEventsPerDay?: number | null;

  /** The highest acceptable percentage above the counter's average increase. */
  @RealColumn()
  percentageAcceptableDeviation?: number | null;

  @RealColumn()
  trendDays?: number | null;
}
