import type { JobEntity } from '@/job/Job/model/job.entity';
import type { JobHistoryEntity } from '../model/job-history.entity';
import { hasRemark, sumQuantities } from './job-history-totals';

/** What a job group asks for. A job's link to the group carries a copy of it. */
export interface JobGroupRules {
  itemUsageMandatoryOnJobHistory?: boolean | null;
  requireRemark?: boolean | null;
  /** In days. */
  gracePeriod?: number | null;
}

/** The groups as the device has them now; without any, the copies that came with the job. */
export function chooseGoverningGroups(groups: JobGroupRules[], job: JobEntity): JobGroupRules[] {
  return groups.length > 0 ? groups : (job.jobGroups ?? []);
}

export function isItemUsageMissing(groups: JobGroupRules[], { items }: JobHistoryEntity): boolean {
  const isMandatory = groups.some((group) => group.itemUsageMandatoryOnJobHistory);
  return isMandatory && sumQuantities(items ?? []) <= 0;
}

export function isOverdueRemarkMissing(
  groups: JobGroupRules[],
  { overdueDays, jobHistory }: JobEntity,
): boolean {
  const isMandatory = groups.some(
    ({ requireRemark, gracePeriod }) => requireRemark && (overdueDays ?? 0) > (gracePeriod ?? 0),
  );
  return isMandatory && !!jobHistory && !hasRemark(jobHistory);
}
