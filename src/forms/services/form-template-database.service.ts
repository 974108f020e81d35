import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { where, type SqlStatement } from '@/tools/database/sql';
import { FormTemplateEntity } from '../model/form-template.entity';

/** A template that the server has not declared visible is neither offered nor reported. */
const isVisible = where('formTemplate.doNotShowInApp = 0');

@Injectable({ providedIn: 'root' })
export class FormTemplateDatabaseService extends BaseDatabaseEntity<FormTemplateEntity> {
  readonly dbTableName = 'formTemplate';
  readonly newAble = FormTemplateEntity;

  /** Each with its activity group. */
  getFormTemplates(): Promise<FormTemplateEntity[]> {
    return this.selectFullyPopulatedData(isVisible)
      .leftJoinAndSelect('formTemplate.activityGroupEntity', 'activityGroup')
      .getMany();
  }

  /** Which templates the device holds, and in which version. */
  getDeviceFormTemplateList() {
    return this.executeRawQuery(
      `SELECT guid, unitGuid, hashCode FROM formTemplate WHERE ${isVisible.sql}`,
    );
  }

  /** A hidden template is not stored; where it is already, in whichever unit, it only gets its mark. */
  override upsertStatements(templates: readonly FormTemplateEntity[]): SqlStatement[] {
    const hidden = templates.filter((template) => template.doNotShowInApp);
    return [
      this.upsertStatement(templates.filter((template) => !template.doNotShowInApp)),
      {
        sql: 'UPDATE formTemplate SET doNotShowInApp = 1 WHERE guid = ?',
        rows: hidden.map(({ guid }) => [guid]),
      },
    ];
  }
}
