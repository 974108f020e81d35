import { Entity } from 'typeorm';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { JobEntity } from './job.entity';

/** A job group of a job, with copies of the group's rules. */
@Entity({ name: 'jobJobGroup' })
export class JobJobGroupEntity extends EntityBaseModel {
  @TextColumn({ nullable: false })
  jobGroupNo!: string;

  @TextColumn()
  jobGroupName?: string | null;

  @TextColumn()
  jobGuid?: string | null;

  @TextColumn()
  jobGroupGuid?: string | null;

  @BooleanColumn({ nullable: false, default: false })
  createdOnClient?: boolean;

  @BooleanColumn()
  itemUsageMandatoryOnJobHistory?: boolean | null;

  @BooleanColumn()
  requireRemark?: boolean | null;

  /** The overdue days that pass before a remark is required. */
  @NumberColumn()
  gracePeriod?: number | null;

  @BelongsTo('job', 'jobGuid', { inverse: 'jobGroups' })
  job?: JobEntity | null;

  /** Clearing the chosen job template removes the row again. */
  addedFromJobTemplate = false;
}
