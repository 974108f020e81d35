import { Entity } from 'typeorm';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** A category of jobs, with rules for completing them. */
@Entity({ name: 'jobGroup' })
export class JobGroupEntity extends EntityBaseModel {
  @TextColumn()
  jobGroupNo?: string | null;

  @TextColumn()
  name?: string | null;

  @BooleanColumn()
  requireRemark?: boolean | null;

  /** The overdue days that pass before a remark is required. */
  @NumberColumn()
  gracePeriod?: number | null;

  @BooleanColumn()
  itemUsageMandatoryOnJobHistory?: boolean | null;
}
