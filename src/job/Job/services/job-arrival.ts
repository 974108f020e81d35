import { JobCreateStatus } from '@/shared/model/types';
import { statement, type SqlStatement } from '@/tools/database/sql';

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
export const SENT_WITH_NEW_JOB = [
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
