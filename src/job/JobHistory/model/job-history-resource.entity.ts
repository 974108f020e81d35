import { Entity } from 'typeorm';
import { BooleanColumn, DateColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityRelationModel } from '@/shared/model/entity-relation.model';
import { BelongsTo } from '@/shared/model/relations';
import type { JobHistoryEntity } from './job-history.entity';

/** Hours that one resource booked; `guidForReferencedObject` is the resource, or the user. */
@Entity({ name: 'jobHistoryResource' })
export class JobHistoryResourceEntity extends EntityRelationModel {
  @TextColumn()
  resourceNo?: string | null;

  @TextColumn()
  resourceName?: string | null;

  /** The day of the work, where hours are registered per day. */
  @DateColumn()
  resourceDoneDate?: string | null;

  @NumberColumn()
  manhour?: number | null;

  /** The hours as last received from the server. */
  @NumberColumn()
  apiManhour?: number | null;

  @TextColumn()
  jobHistoryGuid?: string | null;

  @BooleanColumn({ nullable: false, default: false })
  createdOnClient?: boolean;

  @BelongsTo('jobHistory', 'jobHistoryGuid', { inverse: 'resources' })
  jobHistory?: JobHistoryEntity | null;
}
