import { TextColumn } from './columns';
import { EntityBaseModel } from './entity-base.model';

/** A row that ties one record to another. */
export abstract class EntityRelationModel extends EntityBaseModel {
  /** The record that owns the link. */
  @TextColumn()
  guidForMainObject?: string | null;

  /** The record to which the link points. */
  @TextColumn()
  guidForReferencedObject?: string | null;
}
