/*
 * Stores a drawn signature as a row that names its form by guid and its field by name, on top of
 * what the document link base brings.
 */
import { Entity } from 'typeorm';
import { DocumentLinkBaseEntity } from '@/shared/document/model/document-link-base.entity';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { BelongsTo } from '@/shared/model/relations';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';

/** The drawing of a form's signature field. */
@Entity({ name: 'kolvaneFormSignature' })
export class KolvaneFormSignatureEntity extends DocumentLinkBaseEntity {
  /** A PNG data URL. */
  @TextColumn()
  signatureBase64?: string | null;

  /**
   * A plain column: neither side declares a relation, so loading a form does not bring its
   * signatures along.
   */
  @TextColumn()
  kolvaneFormGuid?: string | null;

  @BooleanColumn()
  uploaded?: boolean | null;

  @TextColumn()
  fieldname?: string | null;

  @BooleanColumn()
  markDeleted?: boolean | null;

  @BelongsTo('unit', 'unitGuid', { eager: true })
  unit?: UnitEntity | null;
}
