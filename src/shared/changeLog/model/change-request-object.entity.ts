import { Entity } from 'typeorm';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** A server record that the server shall send to this device anew. */
@Entity({ name: 'changeRequestObject' })
export class ChangeRequestObject extends EntityBaseModel {
  @TextColumn({ nullable: false, default: '' })
  objectGuid!: string;
}
