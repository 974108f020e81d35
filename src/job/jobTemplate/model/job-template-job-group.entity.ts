import { Entity } from 'typeorm';
import type { JobGroupEntity } from '@/job/jobGroup/model/job-group.entity';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { JobTemplateEntity } from './job-template.entity';

/** A job group that a job made from the template gets. */
@Entity({ name: 'jobTemplateJobGroup' })
export class JobTemplateJobGroupEntity extends EntityBaseModel {
  @TextColumn()
  jobGroupNo?: string | null;

  @TextColumn()
  jobGroupName?: string | null;

  @TextColumn()
  templateNo?: string | null;

  @TextColumn()
  templateName?: string | null;

  @TextColumn()
  guidForReferencedObject?: string | null;

  @TextColumn()
  jobTemplateGuid?: string | null;

  @BelongsTo('jobTemplate', 'jobTemplateGuid', { inverse: 'jobGroups' })
  jobTemplate?: JobTemplateEntity | null;

  /** Absent when the group is not on the device. */
  @BelongsTo('jobGroup', 'guidForReferencedObject', { eager: true })
  jobGroup?: JobGroupEntity | null;
}
