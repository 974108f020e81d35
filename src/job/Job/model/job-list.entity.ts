import { Entity } from 'typeorm';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import type { JobRow } from './job.entity';

/** A named selection of jobs. */
@Entity({ name: 'jobList' })
export class JobListEntity extends EntityBaseModel {
  @TextColumn()
  name?: string | null;

  @BooleanColumn()
  defaultSearch?: boolean | null;

  @BooleanColumn()
  defaultOnDevice?: boolean | null;

  /** The list's top-level jobs, by due date. */
  jobs?: JobRow[];
  jobCount?: number;
}
