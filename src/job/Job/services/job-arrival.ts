import { selectPending } from '@/shared/changeLog/services/pending-statements';
import { JobCreateStatus } from '@/shared/model/types';
import { statement, type SqlStatement } from '@/tools/database/sql';
import type { JobEntity } from '../model/job.entity';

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

/**
 * It had arrived before, but the answer was lost, and a download has brought the server's copy. That one
 * stays, with what the user did on it since, and ours goes into it.
 */
export function describeReunion({ guid, jobHistoryGuid }: Named, copy: Named): SqlStatement[] {
  return [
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
    ...(jobHistoryGuid ? describeHistoryReunion(jobHistoryGuid, copy) : []),
  ];
}

function describeHistoryReunion(ours: string, copy: Named): SqlStatement[] {
  return copy.jobHistoryGuid
    ? followHistory(ours, copy.jobHistoryGuid)
    : [statement('UPDATE job SET jobHistoryGuid = ? WHERE guid = ?', ours, copy.guid)];
}

/** The server keeps a registration that it has under another guid: what still waits on it goes there. */
export function followHistory(oldGuid: string, newGuid: string): SqlStatement[] {
  if (oldGuid === newGuid) return [];
  const move = (table: string, column: string, condition = '') =>
    statement(
      `UPDATE ${table} SET ${column} = ? WHERE ${column} = ?${condition}`,
      newGuid,
      oldGuid,
    );
  return [
    ...['jobHistoryResource', 'jobHistoryItem', 'jobHistoryResponse'].map((table) =>
      move(table, 'jobHistoryGuid', ` AND guid IN (${selectPending('objectGuid')})`),
    ),
    move('jobHistoryPicture', 'parentGuid'),
    move('jobHistoryPicture', 'jobHistoryGuid'),
    move('changeLog', 'primaryReferenceGuid'),
    move('job', 'jobHistoryGuid'),
  ];
}
