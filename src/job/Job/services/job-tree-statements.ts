import { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { PICTURES, type Entry } from '@/job/JobHistory/services/job-history-kinds';
import { selectPending } from '@/shared/changeLog/services/pending-statements';
import {
  BaseDatabaseEntity,
  type RecordType,
} from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, type SqlStatement } from '@/tools/database/sql';
import { JobDocumentLinkEntity } from '../model/job-document-link.entity';
import { JobExpectedFaultEntity } from '../model/job-expected-fault.entity';
import { JobItemEntity } from '../model/job-item.entity';
import { JobJobGroupEntity } from '../model/job-job-group.entity';
import { JobListEntity } from '../model/job-list.entity';
import { JobMSDocumentEntity } from '../model/job-ms-document.entity';
import { JobProcedureDocumentLinkEntity } from '../model/job-procedure-document-link.entity';
import { JobProcedureEntity } from '../model/job-procedure.entity';
import { JobResourceEntity } from '../model/job-resource.entity';
import { JobEntity } from '../model/job.entity';
import { JobListDatabaseService } from './job-list-database.service';
import { sortJobTree } from './job-tree';
import {
  hasWork,
  isChanged,
  isConcerned,
  isIn,
  isUnheard,
  OF_USER_ON_HISTORY,
  OF_USER_ON_JOB,
} from './waiting-work';

/** The work on a job that the server lists no longer must still be found; to a sub-job leads its main job. */
const isKept = `${hasWork} OR guid IN (SELECT mainJobGuid FROM job WHERE mainJobGuid IS NOT NULL AND ${hasWork})`;

/** Their jobs have gone without them: they are nowhere but here. */
const picturesLeftBehind = selectPending('objectGuid', `changeType = 'JobPicture'`);

const madeHere = `SELECT guid FROM job WHERE ${getBooleanWhereClause(true, 'createdOnClient')}`;

/** The server does not know yet which of the job's forms they are. */
const unsentForms = 'SELECT guid FROM kolvaneForm WHERE draft = 1 OR changedOnIpad = 1';

/** The server still names forms of whose deletion it has not heard. */
const withoutDeletedForms = `UPDATE jobFormTemplate SET formGuid = NULL
  WHERE EXISTS (SELECT 1 FROM kolvaneForm WHERE guid = formGuid AND deletedInApp = 1)`;

/** The server knows nothing of a picture's file on the device. */
const PICTURE_FILE = ['fileLocation', 'markDeleted', 'uploaded'];

const LIST_LINKS = 'job_job_lists_job_list';

const split = <Row>(rows: readonly Row[], isTouched: (row: Row) => boolean) => ({
  touched: rows.filter(isTouched),
  others: rows.filter((row) => !isTouched(row)),
});

/** Rows that come again are not deleted first: most runs bring what is here already, and write nothing. */
function deleteMissing(
  table: string,
  keys: string[],
  delivered: readonly unknown[][],
  isKept: string,
  ...values: string[]
): SqlStatement {
  const key = keys.map((column) => `"${column}"`).join(` || ' ' || `);
  return {
    sql:
      `DELETE FROM "${table}" WHERE ${key} NOT IN (SELECT value FROM json_each(?)) ` +
      `AND NOT (${isKept})`,
    rows: [[JSON.stringify(delivered.map((row) => row.join(' '))), ...values]],
  };
}

/** Removes the jobs that the server lists no longer, but for those on which something waits. */
export function removeUnlisted(listed: readonly string[]): SqlStatement {
  return deleteMissing(
    'job',
    ['guid'],
    listed.map((guid) => [guid]),
    isKept,
  );
}

/**
 * Puts the server's jobs in the place of the stored ones. Work that the server does not have yet stays: what the
 * user has changed on a job or a registration, new registrations, and jobs made on the device, with all their
 * parts. So do jobs that have come damaged. Pictures have their own life, since their files lie on the device.
 */
export function replaceJobTree(
  delivered: readonly JobEntity[],
  tables: Pick<BaseDatabaseEntity<JobEntity>, 'upsertStatement'>,
  { withWork, damaged }: { withWork: ReadonlySet<string>; damaged: readonly string[] },
): SqlStatement[] {
  const tree = sortJobTree(delivered);
  // Later changes are counted from what the server has, whether it repeats that or not.
  for (const { kind, rows } of tree.entries) {
    const [now, known] = kind.amounts ?? [];
    if (known) for (const row of rows) Object.assign(row, { [known]: row[now as keyof Entry] });
  }
  const remove = <Row extends object>(
    type: RecordType<Row>,
    rows: readonly Row[],
    isKept: string,
    ...values: string[]
  ): SqlStatement => {
    const { tableName, primaryColumns } = BaseDatabaseEntity.connection.getMetadata(type);
    const keys = primaryColumns.map((column) => column.databaseName as keyof Row & string);
    const received = rows.map((row) => keys.map((key) => row[key]));
    return deleteMissing(tableName, keys, received, isKept, ...values);
  };
  const store = <Row extends object>(
    type: RecordType<Row>,
    rows: readonly Row[],
    isNewerHere: string,
    ofUser?: Record<string, string>,
  ): SqlStatement => {
    const upsert = tables.upsertStatement(rows, type, undefined, ofUser);
    return { ...upsert, sql: `${upsert.sql} AND NOT (${isNewerHere})` };
  };
  const replace = <Row extends object>(
    type: RecordType<Row>,
    rows: readonly Row[],
    isNewerHere: string,
    isAwaited = 'FALSE',
    ...values: string[]
  ): SqlStatement[] => [
    remove(type, rows, `${isNewerHere} OR ${isAwaited}`, ...values),
    store(type, rows, isNewerHere),
  ];
  const ofJobMadeHere = isIn('jobGuid', madeHere);
  const histories = JSON.stringify(tree.jobHistories.map(({ guid }) => guid));
  const replaceLines = <Row extends object>(type: RecordType<Row>, rows: readonly Row[]) =>
    replace(
      type,
      rows,
      `${isChanged('guid')} OR ${isUnheard('jobHistoryGuid')}`,
      `jobHistoryGuid IN
        (SELECT guid FROM jobHistory WHERE guid NOT IN (SELECT value FROM json_each(?)))`,
      histories,
    );
  const listed = JSON.stringify(tree.jobs.map(({ guid }) => guid));
  const ofUnlistedJob = (column: string) =>
    `${column} IN (SELECT guid FROM job WHERE guid NOT IN (SELECT value FROM json_each(?)))`;
  const replaceParts = <Row extends object>(type: RecordType<Row>, rows: readonly Row[]) =>
    replace(type, rows, ofJobMadeHere, ofUnlistedJob('jobGuid'), listed);
  // To weigh each column against the user's work takes milliseconds a job: it is done only where there is some.
  const jobs = split(tree.jobs, ({ guid }) => withWork.has(guid));
  const historiesWithWork = new Set(jobs.touched.map(({ jobHistoryGuid }) => jobHistoryGuid));
  const jobHistories = split(tree.jobHistories, ({ guid }) => historiesWithWork.has(guid));

  return [
    removeUnlisted([...tree.jobs.map(({ guid }) => guid), ...damaged]),
    store(JobEntity, jobs.others, hasWork),
    store(JobEntity, jobs.touched, isIn('guid', madeHere), OF_USER_ON_JOB),
    // A registration lives as long as its job.
    remove(
      JobHistoryEntity,
      tree.jobHistories,
      'guid IN (SELECT jobHistoryGuid FROM job WHERE jobHistoryGuid IS NOT NULL)',
    ),
    store(JobHistoryEntity, jobHistories.others, isConcerned('guid')),
    store(JobHistoryEntity, jobHistories.touched, isUnheard('guid'), OF_USER_ON_HISTORY),
    ...tree.entries.flatMap(({ kind, rows }) =>
      kind === PICTURES
        ? tables.upsertStatement(rows, kind.type, PICTURE_FILE)
        : replaceLines(kind.type, rows),
    ),

    deleteMissing(
      LIST_LINKS,
      ['jobGuid', 'jobListGuid'],
      tree.listLinks,
      `${ofJobMadeHere} OR ${ofUnlistedJob('jobGuid')} OR jobGuid IN
        (SELECT guid FROM job WHERE (${isKept}) AND guid NOT IN (SELECT value FROM json_each(?)))`,
      listed,
      JSON.stringify(tree.listLinks.map(([job]) => job)),
    ),
    ...replace(
      JobListEntity,
      tree.jobLists,
      `guid = '${JobListDatabaseService.UNSYNCED_JOB_LIST_GUID}'`,
      `guid IN (SELECT jobListGuid FROM ${LIST_LINKS})`,
    ),
    {
      sql: `INSERT OR IGNORE INTO ${LIST_LINKS} (jobGuid, jobListGuid) VALUES (?, ?)`,
      rows: tree.listLinks,
    },
    ...replace(
      JobFormTemplateEntity,
      tree.formTemplates,
      `${isIn('guidForMainObject', madeHere)} OR ${isIn('formGuid', unsentForms)}`,
      ofUnlistedJob('guidForMainObject'),
      listed,
    ),
    { sql: withoutDeletedForms },
    ...replace(
      JobProcedureDocumentLinkEntity,
      tree.procedureDocuments,
      isIn('jobProcedureGuid', `SELECT guid FROM jobProcedure WHERE jobGuid IN (${madeHere})`),
      `jobProcedureGuid IN (SELECT guid FROM jobProcedure WHERE ${ofUnlistedJob('jobGuid')})`,
      listed,
    ),
    ...replaceParts(JobProcedureEntity, tree.procedures),
    ...replaceParts(JobResourceEntity, tree.resources),
    ...replaceParts(JobJobGroupEntity, tree.jobGroups),
    ...replaceParts(JobItemEntity, tree.items),
    ...replace(
      JobDocumentLinkEntity,
      tree.documents,
      `${ofJobMadeHere} OR ${isIn('guid', picturesLeftBehind)}`,
      ofUnlistedJob('jobGuid'),
      listed,
    ),
    ...replaceParts(JobExpectedFaultEntity, tree.expectedFaults),
    ...replaceParts(JobMSDocumentEntity, tree.managementSystemDocuments),
  ];
}
