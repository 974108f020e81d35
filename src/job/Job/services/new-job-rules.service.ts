import { Injectable, inject } from '@angular/core';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { isNullOrEmpty } from '@/tools/values';
import type { JobEntity } from '../model/job.entity';
import { type JobHistoryPart, JobService } from './job.service';

/** What a job must have before it can be created, with its name, in the order in which users read it. */
export const MANDATORY_PARTS = {
  timeUsed: 'JobHistory.TimeUsed',
  remark: 'JobHistory.Remark',
  items: 'JobHistory.Items',
  component: 'Component.Component',
  jobName: 'Job.JobName',
  resources: 'Job.Resources',
  jobGroup: 'JobGroup.JobGroup',
  responsible: 'Job.Responsible',
} as const satisfies Record<JobHistoryPart, string> & Record<string, string>;

export type MandatoryPart = keyof typeof MANDATORY_PARTS;

/** The unit's options and the user's rights decide what a new job must not lack. */
@Injectable({ providedIn: 'root' })
export class NewJobRulesService {
  private readonly jobs = inject(JobService);
  private readonly settings = inject(GlobalSettingsBase);

  async findMissing(job: JobEntity): Promise<ReadonlySet<MandatoryPart>> {
    const { jobNameMandatory } = await this.settings.getOptions(job.unitGuid);
    const isMissing: Record<MandatoryPart, boolean> = {
      ...(await this.jobs.findMissingOnJobHistory(job)),
      component: isNullOrEmpty(job.componentGuid),
      jobName: !!jobNameMandatory && isNullOrEmpty(job.name),
      resources: await this.jobs.isMissingMandatoryResources(job),
      jobGroup: await this.jobs.isMissingMandatoryJobGroup(job),
      responsible: await this.jobs.isMissingMandatoryResponsible(job),
    };
    const parts = Object.keys(MANDATORY_PARTS) as MandatoryPart[];
    return new Set(parts.filter((part) => isMissing[part]));
  }
}
