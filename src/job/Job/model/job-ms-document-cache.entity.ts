import { Entity } from 'typeorm';
import { DateColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { JobMSDocumentEntity } from './job-ms-document.entity';

/** A management-system document downloaded to the device. */
@Entity({ name: 'jobMSDocumentCache' })
export class JobMSDocumentCacheEntity extends EntityBaseModel {
  @TextColumn()
  jobMSDocumentGuid?: string | null;

  /** When the document was downloaded. */
  @DateColumn()
  timeStamp?: string | null;

  /** The document's own `updateDate` at that time. */
  @DateColumn()
  updateDate?: string | null;

  @TextColumn()
  fileLocation?: string | null;

  @BelongsTo('jobMSDocument', 'jobMSDocumentGuid', { eager: true })
  jobMSDocument?: JobMSDocumentEntity | null;
}
