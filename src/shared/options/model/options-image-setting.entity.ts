import { Entity } from 'typeorm';
import { NumberColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { OptionsEntity } from './options.entity';

/** The first server version that has them. */
export const IMAGE_SETTINGS_SINCE = '5.15.29';

/** The size and quality to which the server reduces the pictures of one area. */
@Entity({ name: 'optionsImageSetting' })
export class OptionsImageSettingEntity extends EntityBaseModel {
  /** "Job" or "JobHistory". */
  @TextColumn()
  imageArea?: string | null;

  @TextColumn({ default: 'DimensionOriginal' })
  imageDimension?: string | null;

  /** Per cent. */
  @NumberColumn({ default: 80 })
  imageQuality?: number | null;

  @TextColumn()
  optionsGuid?: string | null;

  @BelongsTo('options', 'optionsGuid', { inverse: 'imageSettings' })
  option?: OptionsEntity | null;
}
