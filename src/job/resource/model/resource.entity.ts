import { Entity } from 'typeorm';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** A user, a user group or anything else that can be put on a job. */
@Entity({ name: 'resource' })
export class ResourceEntity extends EntityBaseModel {
  @TextColumn({ nullable: false })
  resourceNo!: string;

  @TextColumn()
  description?: string | null;

  @TextColumn()
  remarks?: string | null;

  @BooleanColumn()
  isUser?: boolean | null;

  @BooleanColumn()
  isUserGroup?: boolean | null;
}
