import { Entity } from 'typeorm';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import { newGuid } from '@/tools/guid';
import { isNullOrUndefined } from '@/tools/values';
import type { KolvaneFormEntity } from './kolvane-form.entity';

/** A picture in a picture field of a form. */
@Entity({ name: 'photo' })
export class PhotoEntity extends EntityBaseModel {
  /** Relative to the app's data folder. */
  @TextColumn()
  fileLocation?: string | null;

  @TextColumn()
  fieldName?: string | null;

  @BooleanColumn({ default: false })
  uploaded?: boolean | null;

  @TextColumn()
  formTemplateGuid?: string | null;

  @BooleanColumn()
  markDeleted?: boolean | null;

  @TextColumn()
  kolvaneFormGuid?: string | null;

  @TextColumn()
  documentNo?: string | null;

  @TextColumn()
  description?: string | null;

  @TextColumn()
  type?: string | null;

  @TextColumn()
  url?: string | null;

  @BelongsTo('kolvaneForm', 'kolvaneFormGuid', { inverse: 'photos' })
  kolvaneForm?: KolvaneFormEntity | null;

  @BelongsTo('unit', 'unitGuid', { eager: true })
  unit?: UnitEntity | null;

  /** Changed since the form was last saved. */
  dirty?: boolean;
  /** Stands for a document of the server that has no file on the device. */
  isLink?: boolean;
  documentWebLink?: string;

  static initializeNewPhoto(
    fileLocation: string,
    { guid: kolvaneFormGuid, unitGuid, formTemplateGuid }: KolvaneFormEntity,
    fieldName?: string | null,
  ): PhotoEntity {
    return Object.assign(new PhotoEntity(), {
      guid: newGuid(),
      fileLocation,
      kolvaneFormGuid,
      unitGuid,
      formTemplateGuid,
      fieldName,
      dirty: true,
    });
  }

  get noName(): string {
    return this.fieldName ?? '';
  }

  /** The server does not have the picture. */
  get isUnknown(): boolean {
    return !this.uploaded && !this.isLink;
  }

  /** Without a field name: whether the photo shows in the form at all. */
  showPhoto(fieldName?: string | null): boolean {
    return !this.markDeleted && (isNullOrUndefined(fieldName) || this.fieldName === fieldName);
  }
}
