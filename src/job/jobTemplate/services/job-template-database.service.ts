import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { allOf, where, type SqlStatement } from '@/tools/database/sql';
import { JobTemplateJobGroupEntity } from '../model/job-template-job-group.entity';
import { JobTemplateResourceEntity } from '../model/job-template-resource.entity';
import { JobTemplateEntity } from '../model/job-template.entity';

/** The templates with what ties them to job groups and resources. */
@Injectable({ providedIn: 'root' })
export class JobTemplateDatabaseService extends BaseDatabaseEntity<JobTemplateEntity> {
  readonly dbTableName = 'jobTemplate';
  readonly newAble = JobTemplateEntity;

  /** The unit's templates for a type of component, without their job groups and resources. */
  searchForJobTemplates(
    text: string,
    componentTypeNo: string | null | undefined,
    unitGuid: string,
  ): Promise<JobTemplateEntity[]> {
    return this.getSearchJobTemplateQuery(text, componentTypeNo, unitGuid)
      .orderBy('jobTemplate.templateNo')
      .getMany();
  }

  searchForJobTemplatesCount(
    text: string,
    componentTypeNo: string | null | undefined,
    unitGuid: string,
  ): Promise<number> {
    return this.getSearchJobTemplateQuery(text, componentTypeNo, unitGuid).getCount();
  }

  override upsertStatements(templates: readonly JobTemplateEntity[]): SqlStatement[] {
    const jobGroups = templates.flatMap((template) => template.jobGroups ?? []);
    const resources = templates.flatMap((template) => template.resources ?? []);
    return [
      this.upsertStatement(templates),
      this.upsertStatement(jobGroups, JobTemplateJobGroupEntity),
      this.upsertStatement(resources, JobTemplateResourceEntity),
    ];
  }

  protected override getSearchColumns() {
    return ['templateNo', 'templateName'];
  }

  private getSearchJobTemplateQuery(
    text: string,
    componentTypeNo: string | null | undefined,
    unitGuid: string,
  ) {
    // Without a type the comparison yields NULL, and so no template.
    const fits = where(
      `jobTemplate.unitGuid = :unitGuid AND jobTemplate.componentTypeNos LIKE '%' || :componentTypeNo || '%'`,
      { unitGuid, componentTypeNo: componentTypeNo || null },
    );
    return this.selectFullyPopulatedData(allOf(fits, this.getSearchLikeExpression(text)));
  }
}
