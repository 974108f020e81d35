import type { JobEntity } from '@/job/Job/model/job.entity';

/** The work for which the camera is open. */
export type PictureTarget =
  | { jobGuid: string }
  | { formGuid: string; fieldName?: string | null }
  /** A job that is being made stands nowhere else. The picture shows what is to be done, or what was done. */
  | { draft: JobEntity; of: 'job' | 'work' };
