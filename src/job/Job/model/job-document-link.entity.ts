import { Entity } from 'typeorm';
import { DocumentLinkBaseEntity } from '@/shared/document/model/document-link-base.entity';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { BelongsTo } from '@/shared/model/relations';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import type { JobEntity } from './job.entity';

/** A document of a job: one of the server's, or a picture taken while the job was made here. */
@Entity({ name: 'jobDocumentLink' })
export class JobDocumentLinkEntity extends DocumentLinkBaseEntity {
  /** The picture's file on the device; the server's documents have none. */
  @TextColumn()
  fileLocation?: string | null;

  @BooleanColumn()
  markDeleted?: boolean | null;

  @BooleanColumn()
  uploaded?: boolean | null;

  @TextColumn()
  jobGuid?: string | null;

  @BelongsTo('job', 'jobGuid', { inverse: 'documents' })
  job?: JobEntity | null;

  @BelongsTo('unit', 'unitGuid')
  unit?: UnitEntity | null;
}
