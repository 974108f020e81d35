import { getDate, getNewDateToday } from '@/tools/date-helpers';
import { isNullOrEmpty } from '@/tools/values';
import type { JobEntity, JobRow, JobStatus } from '../model/job.entity';

const DAY = 24 * 60 * 60 * 1000;

export function isFinalized(job: JobRow): boolean {
  return hasJobHistoryWith(job, 'Final');
}

export function getStatus(job: JobRow): JobStatus {
  if (isFinalized(job)) return 'Finalized';
  return hasJobHistoryWith(job, 'Open') ? 'Activated' : 'NotActivated';
}

export function getStatusImage({ status, overdueDays }: JobRow): string {
  const isOverdue = (overdueDays ?? 0) > 0;
  const images: Record<JobStatus, string> = {
    Finalized: 'job_finalized',
    Activated: 'job_ongoing',
    NotActivated: isOverdue ? 'job_overdue' : 'job_todo',
  };
  return `./assets/images/${images[status ?? 'NotActivated']}.svg`;
}

/** Counted to the start of today; less than half a day late is 0 days, which is not overdue. */
export function getOverdueDays({ nextDate }: JobRow): number | null {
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

function hasJobHistoryWith({ jobHistory }: JobRow, status: string): boolean {
  return !isNullOrEmpty(jobHistory?.guid) && jobHistory?.status === status;
}
