import { Entity } from 'typeorm';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { JobEntity } from './job.entity';

/** A resource planned on a job, with its estimated hours. */
@Entity({ name: 'jobResource' })
export class JobResourceEntity extends EntityBaseModel {
  @TextColumn()
  resourceNo?: string | null;

  @TextColumn()
  resourceName?: string | null;

  @NumberColumn()
  manHours?: number | null;

  @TextColumn()
  jobGuid?: string | null;

  @TextColumn()
  resourceGuid?: string | null;

  @BooleanColumn({ nullable: false, default: false })
  createdOnClient?: boolean;

  @BooleanColumn({ nullable: false, default: false })
  isUser?: boolean;

  @BelongsTo('job', 'jobGuid', { inverse: 'resources' })
  job?: JobEntity | null;

  /** Clearing the chosen job template removes the row again. */
  addedFromJobTemplate?: boolean;
}
