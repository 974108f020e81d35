import { Entity } from 'typeorm';
import { DateColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo } from '@/shared/model/relations';
import type { JobEntity } from './job.entity';
import type { JobMSDocumentCacheEntity } from './job-ms-document-cache.entity';

/** A document of a management system that applies to a job. */
@Entity({ name: 'jobMSDocument' })
export class JobMSDocumentEntity extends EntityBaseModel {
  @TextColumn()
  managementSystemDocumentSubject?: string | null;

  @TextColumn()
  managementSystemDocumentNo?: string | null;

  @TextColumn()
  managementSystemNo?: string | null;

  @TextColumn()
  managementSystemTitle?: string | null;

  @DateColumn()
  updateDate?: string | null;

  @TextColumn()
  jobGuid?: string | null;

  @BelongsTo('job', 'jobGuid', { inverse: 'managementSystemDocuments' })
  job?: JobEntity | null;

  /** The downloaded copy, attached when the job is loaded: without it the document needs the server. */
  jobMSDocumentCache?: JobMSDocumentCacheEntity | null;
}
