import { Entity } from 'typeorm';
import { TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { BelongsTo, HasMany } from '@/shared/model/relations';
import type { JobEntity } from './job.entity';
import type { JobProcedureDocumentLinkEntity } from './job-procedure-document-link.entity';

/** A procedure to follow on a job. */
@Entity({ name: 'jobProcedure' })
export class JobProcedureEntity extends EntityBaseModel {
  @TextColumn({ nullable: false })
  procedureNo!: string;

  @TextColumn()
  procedureName?: string | null;

  @TextColumn()
  procedureText?: string | null;

  @TextColumn()
  jobGuid?: string | null;

  @BelongsTo('job', 'jobGuid', { inverse: 'jobProcedures' })
  job?: JobEntity | null;

  @HasMany('jobProcedureDocumentLink', 'jobProcedure', { eager: true })
  documents?: JobProcedureDocumentLinkEntity[];
}
