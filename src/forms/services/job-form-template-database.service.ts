import { Injectable } from '@angular/core';
import type { JobEntity } from '@/job/Job/model/job.entity';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { columnsOf, statement, where, type SqlCondition } from '@/tools/database/sql';
import { JobFormTemplateEntity } from '../model/job-form-template.entity';
import { FORM_ROW } from '../model/kolvane-form.entity';

@Injectable({ providedIn: 'root' })
export class JobFormTemplateDatabaseService extends BaseDatabaseEntity<JobFormTemplateEntity> {
  readonly dbTableName = 'jobFormTemplate';
  readonly newAble = JobFormTemplateEntity;

  /** With its job. */
  override selectFullyPopulatedData(condition?: SqlCondition) {
    return super
      .selectFullyPopulatedData(condition)
      .leftJoinAndSelect('jobFormTemplate.job', 'job');
  }

  /** Each with its template, which the job's unit must have, and with the form filled in for it. */
  getJobFormTemplates({ guid, unitGuid }: JobEntity): Promise<JobFormTemplateEntity[]> {
    return super
      .selectFullyPopulatedData(where('jobFormTemplate.guidForMainObject = :guid', { guid }))
      .innerJoinAndSelect(
        'jobFormTemplate.formTemplate',
        'formTemplate',
        'formTemplate.unitGuid = :unitGuid',
        { unitGuid },
      )
      .leftJoin('jobFormTemplate.kolvaneForm', 'kolvaneForm')
      .addSelect(columnsOf({ kolvaneForm: FORM_ROW.kolvaneForm }))
      .orderBy('formTemplate.formTemplateNo')
      .getMany();
  }

  /** The form is gone: its places on jobs are free again. */
  updateWithFormDeleted(formGuid: string): Promise<void> {
    return this.batch([
      statement('UPDATE jobFormTemplate SET formGuid = NULL WHERE formGuid = ?', formGuid),
    ]);
  }
}
