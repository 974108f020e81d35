/*
 * Maps one answer to a form onto a table row, tied by `kolvaneFormGuid` to the form that loads it
 * in `kolvaneFormResponseList`.
 */
import { Entity } from 'typeorm';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { KolvaneFormEntity } from './kolvane-form.entity';

/** A remark written on the server when a form was approved or rejected. */
@Entity({ name: 'kolvaneFormResponse' })
export class KolvaneFormResponseEntity extends EntityBaseModel {
  @BooleanColumn()
  isRejectResponseLog?: boolean | null;

  @TextColumn()
  text?: string | null;

  @TextColumn()
  kolvaneFormGuid?: string | null;

  @TextColumn()
  createDate?: string | null;

  @TextColumn()
  createUserNo?: string | null;

  /**
   * The other side of the form's `kolvaneFormResponseList`. The inverse is named as text, so
   * renaming that property means changing it here too.
   */
  @BelongsTo('kolvaneForm', 'kolvaneFormGuid', { inverse: 'kolvaneFormResponseList' })
  kolvaneForm?: KolvaneFormEntity | null;
}
