import { Entity } from 'typeorm';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** The first server version that tells single records anew; older ones can only tell everything again. */
export const RECORDS_ANEW_SINCE = '5.15.32';

/** A server record that the server shall send to this device anew. */
@Entity({ name: 'changeRequestObject' })
export class ChangeRequestObject extends EntityBaseModel {
  @TextColumn({ nullable: false, default: '' })
  objectGuid!: string;
}
