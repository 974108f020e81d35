import { Entity } from 'typeorm';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { EntityRelationModel } from '@/shared/model/entity-relation.model';
import { BelongsTo } from '@/shared/model/relations';
import { FormStatus } from '@/shared/model/types';
import type { FormTemplateEntity } from './form-template.entity';
import type { FormRow } from './kolvane-form.entity';

/** A form that a job asks for or offers: it ties the job to the template. */
@Entity({ name: 'jobFormTemplate' })
export class JobFormTemplateEntity extends EntityRelationModel {
  /** The form filled in for the job. */
  @TextColumn()
  formGuid?: string | null;

  /** To be filled in before the job is activated. */
  @BooleanColumn()
  activation?: boolean | null;

  /** To be filled in before the job is completed. */
  @BooleanColumn()
  completion?: boolean | null;

  @BelongsTo('job', 'guidForMainObject', { inverse: 'jobFormTemplates' })
  job?: JobEntity | null;

  @BelongsTo('formTemplate', { guidForReferencedObject: 'guid', unitGuid: 'unitGuid' })
  formTemplate?: FormTemplateEntity | null;

  @BelongsTo('kolvaneForm', 'formGuid')
  kolvaneForm?: Omit<FormRow, 'noName' | 'unitNoName'> | null;

  // Icon and text of the form's status, as the lists show them.
  statusImageString?: string;
  statusTranslated?: string;

  get formStatus(): FormStatus {
    return this.kolvaneForm?.status ?? FormStatus.Open;
  }

  get getLocked(): boolean {
    return this.kolvaneForm?.lockedForEdit ?? false;
  }
}
