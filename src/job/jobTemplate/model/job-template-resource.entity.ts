import { Entity } from 'typeorm';
import type { ResourceEntity } from '@/job/resource/model/resource.entity';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { JobTemplateEntity } from './job-template.entity';

/** A resource that a job made from the template gets. */
@Entity({ name: 'jobTemplateResource' })
export class JobTemplateResourceEntity extends EntityBaseModel {
  @TextColumn()
  resourceNo?: string | null;

  @TextColumn()
  resourceName?: string | null;

  @TextColumn()
  templateNo?: string | null;

  @TextColumn()
  templateName?: string | null;

  @TextColumn()
  guidForReferencedObject?: string | null;

  @TextColumn()
  jobTemplateGuid?: string | null;

  @BelongsTo('jobTemplate', 'jobTemplateGuid', { inverse: 'resources' })
  jobTemplate?: JobTemplateEntity | null;

  /** Absent when the resource is not on the device. */
  @BelongsTo('resource', 'guidForReferencedObject', { eager: true })
  resource?: ResourceEntity | null;
}
