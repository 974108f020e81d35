import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';

/**
 * A document attached to a record. It has no table of its own; without one it also describes a
 * document that is to be opened, or to be made on the server.
 */
export class DocumentLinkBaseEntity extends EntityBaseModel {
  /** The record that the document is attached to; with `guid` the key. */
  @TextColumn({ primary: true })
  parentGuid!: string;

  @TextColumn()
  documentNo?: string | null;

  @TextColumn()
  description?: string | null;

  /** Name of a `DocumentType`. */
  @TextColumn()
  type?: string | null;

  @TextColumn()
  url?: string | null;

  @BooleanColumn()
  canConvertToPdf?: boolean | null;

  /** "Job", "Component", "SafetyProcedure" or "Options". */
  @TextColumn()
  source?: string | null;

  @TextColumn()
  documentGroupNo?: string | null;

  @TextColumn()
  fileName?: string | null;

  /** Goes with the record to the server; never stored. */
  ignoreDocumentGroupMandatoryRule = true;
}
