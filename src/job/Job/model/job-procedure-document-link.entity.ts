import { Entity } from 'typeorm';
import { DocumentLinkBaseEntity } from '@/shared/document/model/document-link-base.entity';
import { TextColumn } from '@/shared/model/columns';
import { BelongsTo } from '@/shared/model/relations';
import type { JobProcedureEntity } from './job-procedure.entity';

@Entity({ name: 'jobProcedureDocumentLink' })
export class JobProcedureDocumentLinkEntity extends DocumentLinkBaseEntity {
  @TextColumn()
  jobProcedureGuid?: string | null;

  @BelongsTo('jobProcedure', 'jobProcedureGuid', { inverse: 'documents' })
  jobProcedure?: JobProcedureEntity | null;
}
