import { Entity } from 'typeorm';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { HasMany } from '@/shared/model/relations';
import type { JobTemplateJobGroupEntity } from './job-template-job-group.entity';
import type { JobTemplateResourceEntity } from './job-template-resource.entity';

/** A ready-made job for certain component types. */
@Entity({ name: 'jobTemplate' })
export class JobTemplateEntity extends EntityBaseModel {
  @TextColumn()
  templateNo?: string | null;

  @TextColumn()
  templateName?: string | null;

  @TextColumn()
  jobName?: string | null;

  @TextColumn()
  jobText?: string | null;

  /** All their numbers in one text. */
  @TextColumn()
  componentTypeNos?: string | null;

  @HasMany('jobTemplateJobGroup', 'jobTemplate', { eager: true })
  jobGroups?: JobTemplateJobGroupEntity[];

  @HasMany('jobTemplateResource', 'jobTemplate', { eager: true })
  resources?: JobTemplateResourceEntity[];
}
