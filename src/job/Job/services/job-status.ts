import type { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { getDate, getNewDateToday } from '@/tools/date-helpers';
import { isNullOrEmpty } from '@/tools/values';
import type { JobEntity, JobStatus } from '../model/job.entity';

const DAY = 24 * 60 * 60 * 1000;

type StartedJob = JobEntity & { jobHistory: JobHistoryEntity };

function isActivated(job: JobEntity): job is StartedJob {
  return hasJobHistoryWith(job, 'Open');
}

export function isFinalized(job: JobEntity): job is StartedJob {
  return hasJobHistoryWith(job, 'Final');
}

export function getStatus(job: JobEntity): JobStatus {
  if (isFinalized(job)) return 'Finalized';
  return isActivated(job) ? 'Activated' : 'NotActivated';
}

export function getStatusImage({ status, overdueDays }: JobEntity): string {
  const isOverdue = (overdueDays ?? 0) > 0;
  const images: Record<JobStatus, string> = {
    Finalized: 'job_finalized',
    Activated: 'job_ongoing',
    NotActivated: isOverdue ? 'job_overdue' : 'job_todo',
  };
  return `./assets/images/${images[status ?? 'NotActivated']}.svg`;
}

/** Counted to the start of today; less than half a day late is 0 days, which is not overdue. */
export function getOverdueDays({ nextDate }: JobEntity): number | null {
  if (isNullOrEmpty(nextDate)) return null;
  const days = getNewDateToday().startOf('day').diff(getDate(nextDate)) / DAY;
  return days > 0 ? Math.round(days) : null;
}

/** The jobs of a sequence are done one after the other. */
export function waitsForFormerJob({
  isPartOfJobSequence,
  jobSequenceIsNextJob,
}: JobEntity): boolean {
  return !!isPartOfJobSequence && !jobSequenceIsNextJob;
}

function hasJobHistoryWith({ jobHistory }: JobEntity, status: string): boolean {
  return !isNullOrEmpty(jobHistory?.guid) && jobHistory?.status === status;
}
