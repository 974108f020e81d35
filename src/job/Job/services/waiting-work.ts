import type { JobHistoryDatabaseService } from '@/job/JobHistory/services/job-history-database.service';
import type { ChangeType } from '@/shared/changeLog/model/change-log.entity';
import { selectPending } from '@/shared/changeLog/services/pending-statements';
import type { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import type { SqlStatement } from '@/tools/database/sql';
import { isTrue } from '@/tools/values';
import type { JobEntity } from '../model/job.entity';

/*
 * What the user has done, and the server does not have yet, as conditions on the records that it concerns.
 */

export const isIn = (column: string, guids: string) => `ifnull(${column}, '') IN (${guids})`;

const ofTypes = (...types: ChangeType[]) => `changeType IN ('${types.join(`', '`)}')`;

/** The record itself is changed. */
export const isChanged = (column: string, ...types: ChangeType[]) =>
  isIn(column, selectPending('objectGuid', types.length > 0 ? ofTypes(...types) : 'TRUE'));

/** Of these registrations the server has still to hear, with all that is booked on them. */
export const isUnheard = (column: string) => isChanged(column, 'Activated', 'CreateJobFinalized');

/** The record, or something that belongs to it, is changed. */
export const isConcerned = (column: string, condition = 'TRUE') =>
  isIn(
    column,
    (['objectGuid', 'primaryReferenceGuid'] as const)
      .map((reference) => selectPending(reference, `${reference} <> '' AND ${condition}`))
      .join(' UNION '),
  );

/** A picture waits on its own: the registration that it belongs to may have been sent. */
const hasWorkBesidesPictures = isConcerned('jobHistoryGuid', `changeType <> 'Images'`);

export const hasWork = `(${isConcerned('guid')} OR ${isConcerned('jobHistoryGuid')})`;

const selectJobOf = (...types: ChangeType[]) =>
  selectPending('primaryReferenceGuid', ofTypes(...types));
const isJobOf = (...types: ChangeType[]) => isIn('guid', selectJobOf(...types));

/** The end of a job has passed the turn on to the next one of its sequence. */
const isTurnOfUser =
  `(${isJobOf('Finalized')} OR guid IN ` +
  `(SELECT jobSequenceNextJobGuid FROM job WHERE guid IN (${selectJobOf('Finalized')})))`;

const staysIf = (condition: string, ...columns: string[]) =>
  Object.fromEntries(columns.map((column) => [column, condition]));

/** What the user has put on a job, column by column. All else comes from the server. */
export const OF_USER_ON_JOB = {
  ...staysIf(hasWorkBesidesPictures, 'jobHistoryGuid'),
  ...staysIf(isTurnOfUser, 'jobSequenceIsNextJob'),
  ...staysIf(isJobOf('JobGPSCoordinate'), 'gpsLatitude', 'gpsLongitude'),
  ...staysIf(isJobOf('ComponentGPSCoordinate'), 'componentGPSLatitude', 'componentGPSLongitude'),
  ...staysIf(
    isJobOf('JobGPSCoordinate', 'ComponentGPSCoordinate'),
    'gpsLatitudeSIN',
    'gpsLatitudeCOS',
    'gpsLongitudeSIN',
    'gpsLongitudeCOS',
  ),
};

/** The same on a registration that the server has. */
export const OF_USER_ON_HISTORY = staysIf(
  isChanged('guid', 'Finalized'),
  'status',
  'doneDate',
  'finalizedDate',
  'changed',
);

interface JobWithWork {
  guid: string;
  jobHistoryGuid: string | null;
  createdOnClient: unknown;
  isUnheard: 0 | 1;
  hasWorkBesidesPictures: 0 | 1;
}

interface WaitingWork {
  /** The jobs that it concerns, by their guids. */
  jobs: ReadonlySet<string>;
  /** What makes it follow the server. */
  statements: SqlStatement[];
}

/**
 * What waits on registrations joins what a download tells of them, before that is stored. Where the device goes on
 * with a registration of its own, the server's is left out until ours has been sent.
 */
export async function joinWaitingWork(
  jobs: readonly JobEntity[],
  tables: Pick<BaseDatabaseEntity<JobEntity>, 'executeRawQuery'>,
  histories: JobHistoryDatabaseService,
): Promise<WaitingWork> {
  const rows = await tables.executeRawQuery<JobWithWork>(
    `SELECT guid, jobHistoryGuid, ${isUnheard('jobHistoryGuid')} AS isUnheard,
        ${hasWorkBesidesPictures} AS hasWorkBesidesPictures,
        (SELECT createdOnClient FROM jobHistory WHERE guid = jobHistoryGuid) AS createdOnClient
      FROM job WHERE ${hasWork} OR ${isTurnOfUser}`,
  );
  const delivered = new Map(jobs.map((job) => [job.guid, job]));
  const statements: SqlStatement[] = [];
  for (const { guid, jobHistoryGuid: ours, isUnheard, ...row } of rows) {
    const job = delivered.get(guid);
    const theirs = job?.jobHistory;
    if (!ours || !theirs) continue;
    // One that came to the server with its new job has a guid there that no answer has told.
    if (!isUnheard && (theirs.guid === ours || isTrue(row.createdOnClient))) {
      statements.push(...(await histories.joinBooked(ours, theirs, theirs.guid)));
    } else if (row.hasWorkBesidesPictures) {
      job.jobHistory = undefined;
    }
  }
  return { jobs: new Set(rows.map(({ guid }) => guid)), statements };
}
