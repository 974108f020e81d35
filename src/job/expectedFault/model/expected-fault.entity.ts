import { Entity } from 'typeorm';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/** A fault that users can put on a job. */
@Entity({ name: 'expectedFault' })
export class ExpectedFaultEntity extends EntityBaseModel {
  @TextColumn()
  expectedFaultNo?: string | null;

  @TextColumn()
  name?: string | null;
}
