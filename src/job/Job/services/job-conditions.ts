import type { ChangeType } from '@/shared/changeLog/model/change-log.entity';
import { selectPending } from '@/shared/changeLog/services/pending-statements';
import { anyOf, where, type SqlCondition } from '@/tools/database/sql';
import { hasCode, isSameText } from '@/tools/database/text-search';

const POSITION_COLUMNS = ['gpsLatitudeSIN', 'gpsLatitudeCOS', 'gpsLongitudeSIN', 'gpsLongitudeCOS'];

/** A job that is no sub-job of another. */
export const isMainJob = where('job.mainJobGuid IS NULL');

export const hasPosition = where(
  POSITION_COLUMNS.map((column) => `job.${column} IS NOT NULL`).join(' AND '),
);

/** 1 at the device's own position, and less the farther away the job is. */
export const closeness =
  'job.gpsLatitudeSIN * :latitudeSIN + job.gpsLatitudeCOS * :latitudeCOS * ' +
  '(job.gpsLongitudeSIN * :longitudeSIN + job.gpsLongitudeCOS * :longitudeCOS)';

export function isOnJobList(jobListGuid: string): SqlCondition {
  return where(
    'job.guid IN (SELECT jobGuid FROM job_job_lists_job_list WHERE jobListGuid = :jobListGuid)',
    { jobListGuid },
  );
}

/** The job has a change of this type that the server has not taken. */
export function hasPending(changeType: ChangeType): SqlCondition {
  const changed = selectPending('primaryReferenceGuid', 'changeType = :changeType');
  return where(`job.guid IN (${changed})`, { changeType });
}

export function isOnComponent(guid: string): SqlCondition {
  return where(isSameText('job.componentGuid', 'componentGuid'), { componentGuid: guid });
}

export function hasComponentCode(code: string): SqlCondition {
  const marked = `SELECT guid FROM component WHERE ${isSameText('qrCode', 'code')}`;
  return anyOf(
    hasCode(code, ['job.componentNo'], 'cp', ['job.componentGuid', 'job.componentNo']),
    where(`job.componentGuid IN (${marked})`, { code }),
  );
}
