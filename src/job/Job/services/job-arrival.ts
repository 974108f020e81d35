import type { JobCreateStatus } from '@/shared/model/types';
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
  ['changeLog', 'primaryReferenceGuid'],
];

/** The position of a component is sent, and marked, on its own. */
const SENT_WITH_NEW_JOB = [
  'CreateJob',
  'CreateJobFinalized',
  'Activated',
  'Finalized',
  'JobGPSCoordinate',
];

/** The guid that the server gave a job takes the place of ours wherever that stands. */
export function describeArrival(
  oldGuid: string,
  newGuid: string,
  createStatus: JobCreateStatus,
): SqlStatement[] {
  const moves = oldGuid === newGuid ? [] : JOB_KEYS;
  return [
    markChanges(oldGuid, SENT_WITH_NEW_JOB),
    statement(
      'UPDATE job SET guid = ?, createStatus = ?, createdOnClient = 0 WHERE guid = ?',
      newGuid,
      createStatus,
      oldGuid,
    ),
    ...moves.map(([table, column]) =>
      statement(`UPDATE ${table} SET ${column} = ? WHERE ${column} = ?`, newGuid, oldGuid),
    ),
  ];
}

export function markChanges(jobGuid: string, changeTypes: string[]): SqlStatement {
  return statement(
    `UPDATE changeLog SET synced = 1
      WHERE (objectGuid = ? OR primaryReferenceGuid = ?)
        AND changeType IN ('${changeTypes.join("', '")}')`,
    jobGuid,
    jobGuid,
  );
}
