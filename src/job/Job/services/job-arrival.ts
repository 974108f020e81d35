import { moveEntries } from '@/job/JobHistory/services/job-history-kinds';
import type { ChangeType } from '@/shared/changeLog/model/change-log.entity';
import { selectPending } from '@/shared/changeLog/services/pending-statements';
import { JobCreateStatus } from '@/shared/model/types';
import { getBooleanWhereClause, statement, type SqlStatement } from '@/tools/database/sql';
import type { JobEntity } from '../model/job.entity';
import { OF_USER_ON_JOB } from './waiting-work';

type Named = Pick<JobEntity, 'guid' | 'jobHistoryGuid'>;

/** Table columns that hold the guid of a job. */
const JOB_KEYS: [table: string, column: string][] = [
  ['job_job_lists_job_list', 'jobGuid'],
  ['jobFormTemplate', 'guidForMainObject'],
  ['jobProcedure', 'jobGuid'],
  ['jobJobGroup', 'jobGuid'],
  ['jobDocumentLink', 'jobGuid'],
  ['jobDocumentLink', 'parentGuid'],
  ['jobResource', 'jobGuid'],
  ['jobExpectedFault', 'jobGuid'],
  ['jobItem', 'jobGuid'],
  ['jobMSDocument', 'jobGuid'],
];

/** The changes that a new job carries. The position of a component is sent, and marked, on its own. */
export const SENT_WITH_NEW_JOB: ChangeType[] = [
  'CreateJob',
  'CreateJobFinalized',
  'Activated',
  'Finalized',
  'JobGPSCoordinate',
];

/** A job that was made here has arrived: the server's guid takes the place of ours wherever that stands. */
export function describeArrival(oldGuid: string, newGuid: string): SqlStatement[] {
  const moves = oldGuid === newGuid ? [] : JOB_KEYS;
  return [
    statement(
      'UPDATE job SET guid = ?, createStatus = ?, createdOnClient = 0 WHERE guid = ?',
      newGuid,
      JobCreateStatus.Closed,
      oldGuid,
    ),
    ...moves.map(([table, column]) =>
      statement(`UPDATE ${table} SET ${column} = ? WHERE ${column} = ?`, newGuid, oldGuid),
    ),
  ];
}

/**
 * It had arrived before, but the answer was lost, and a download has brought the server's copy. That one
 * stays, with what the user did on it since, and ours goes into it.
 */
export function describeReunion({ guid, jobHistoryGuid }: Named, copy: Named): SqlStatement[] {
  return [
    ...Object.entries(OF_USER_ON_JOB).map(([column, isOfUser]) =>
      statement(
        `UPDATE job SET ${column} = (SELECT ${column} FROM job WHERE guid = ?)
          WHERE guid = ? AND NOT (${isOfUser}) AND EXISTS (SELECT 1 FROM job WHERE guid = ? AND ${isOfUser})`,
        guid,
        copy.guid,
        guid,
      ),
    ),
    // The files of pictures lie on the device.
    statement(
      'UPDATE OR REPLACE jobDocumentLink SET jobGuid = ?, parentGuid = ? WHERE jobGuid = ?',
      copy.guid,
      copy.guid,
      guid,
    ),
    ...JOB_KEYS.map(([table, column]) =>
      statement(`DELETE FROM ${table} WHERE ${column} = ?`, guid),
    ),
    statement('DELETE FROM job WHERE guid = ?', guid),
    ...(jobHistoryGuid ? goOnWith(jobHistoryGuid, copy) : []),
  ];
}

/** Our registration goes to the server, which knows it by its guid, and takes along what waits on the copy's. */
function goOnWith(ours: string, { guid, jobHistoryGuid: theirs }: Named): SqlStatement[] {
  const isWaiting =
    `guid IN (${selectPending('objectGuid')}) OR jobHistoryGuid IN ` +
    `(SELECT guid FROM jobHistory WHERE ${getBooleanWhereClause(true, 'createdOnClient')})`;
  return [
    statement('UPDATE job SET jobHistoryGuid = ? WHERE guid = ?', ours, guid),
    ...(theirs ? moveEntries(theirs, ours, isWaiting) : []),
  ];
}
