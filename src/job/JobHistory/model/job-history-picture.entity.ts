/*
 * Maps pictures to a table of their own, on top of the fields shared by document links. A row
 * holds the file's path, flags for deletion and upload, and the keys that tie it to its
 * registration and unit.
 */
import { Entity } from 'typeorm';
import { DocumentLinkBaseEntity } from '@/shared/document/model/document-link-base.entity';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { BelongsTo } from '@/shared/model/relations';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import type { JobHistoryEntity } from './job-history.entity';

/** A picture taken for a registration. */
@Entity({ name: 'jobHistoryPicture' })
export class JobHistoryPictureEntity extends DocumentLinkBaseEntity {
  /** Relative to the app's storage root. */
  @TextColumn()
  fileLocation?: string | null;

  @BooleanColumn({ default: false })
  markDeleted?: boolean | null;

  @BooleanColumn({ default: false })
  uploaded?: boolean | null;

  /** The same as `parentGuid`. */
  @TextColumn()
  jobHistoryGuid?: string | null;

  /**
   * `inverse` names the property on the registration that lists its pictures, so the two must be
   * renamed together.
   */
  @BelongsTo('jobHistory', 'jobHistoryGuid', { inverse: 'jobHistoryPictures' })
  jobHistory?: JobHistoryEntity | null;

  @BelongsTo('unit', 'unitGuid')
  unit?: UnitEntity | null;
}
