import { Entity } from 'typeorm';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import type { JobEntity } from './job.entity';

/** An expected fault recorded on a job. On a job made here it has the guid of the fault itself. */
@Entity({ name: 'jobExpectedFault' })
export class JobExpectedFaultEntity extends EntityBaseModel {
  /** With `guid` the key. */
  @TextColumn({ primary: true })
  jobGuid!: string;

  @TextColumn()
  expectedFaultNo?: string | null;

  @TextColumn()
  name?: string | null;

  @BelongsTo('job', 'jobGuid', { inverse: 'expectedFaults' })
  job?: JobEntity | null;

  @BelongsTo('unit', 'unitGuid')
  unit?: UnitEntity | null;
}
