import { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { PICTURES, type Entry } from '@/job/JobHistory/services/job-history-kinds';
import { selectPending } from '@/shared/changeLog/services/pending-statements';
import {
  BaseDatabaseEntity,
  type RecordType,
} from '@/shared/services/base-database-entity.service';
import {
  allOf,
  anyOf,
  deleteWhere,
  getBooleanWhereClause,
  where,
  type SqlCondition,
  type SqlStatement,
} from '@/tools/database/sql';
import { toUpsert } from '@/tools/database/upsert';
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
import { sortJobTree, type JobTree } from './job-tree';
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
const isNeeded = `${hasWork} OR guid IN (SELECT mainJobGuid FROM job WHERE mainJobGuid IS NOT NULL AND ${hasWork})`;

const madeHere = `SELECT guid FROM job WHERE ${getBooleanWhereClause(true, 'createdOnClient')}`;
const isOfJobMadeHere = isIn('jobGuid', madeHere);

/** Their jobs have gone without them: they are nowhere but here. */
const picturesLeftBehind = selectPending('objectGuid', `changeType = 'JobPicture'`);

/** The server does not know yet which of the job's forms they are. */
const unsentForms = 'SELECT guid FROM kolvaneForm WHERE draft = 1 OR changedOnIpad = 1';

/** The server still names forms of whose deletion it has not heard. */
const withoutDeletedForms = `UPDATE jobFormTemplate SET formGuid = NULL
  WHERE EXISTS (SELECT 1 FROM kolvaneForm WHERE guid = formGuid AND deletedInApp = 1)`;

/** The server knows nothing of a picture's file on the device. */
const PICTURE_FILE = ['fileLocation', 'markDeleted', 'uploaded'];

const LIST_LINKS = 'job_job_lists_job_list';

const tableOf = (type: RecordType<object> | string) =>
  BaseDatabaseEntity.connection.getMetadata(type);

const split = <Row>(rows: readonly Row[], isTouched: (row: Row) => boolean) => ({
  touched: rows.filter(isTouched),
  others: rows.filter((row) => !isTouched(row)),
});

/**
 * Puts the server's jobs in the place of the stored ones. Work that the server does not have yet stays: what the
 * user has changed on a job or a registration, new registrations, and jobs made on the device, with all their
 * parts. So do jobs that have come damaged. Each step builds on what the former ones have left.
 */
export function replaceJobTree(
  delivered: readonly JobEntity[],
  { withWork, damaged }: { withWork: ReadonlySet<string>; damaged: readonly string[] },
): SqlStatement[] {
  const tree = sortJobTree(delivered);
  return [
    removeUnlisted([...tree.jobs.map(({ guid }) => guid), ...damaged]),
    ...replaceJobs(tree, withWork),
    ...replaceEntries(tree),
    ...replaceLists(tree),
    ...replaceForms(tree),
    ...replaceParts(tree),
  ];
}

/** Removes the jobs that the server lists no longer, but for those on which something waits. */
export function removeUnlisted(listed: readonly string[]): SqlStatement {
  const jobs = listed.map((guid) => ({ guid }));
  return remove(JobEntity, jobs, where(isNeeded));
}

/**
 * What the user has put on a job or its registration stays, column by column. Those of which the server has still
 * to hear stay whole.
 */
function replaceJobs(tree: JobTree, withWork: ReadonlySet<string>): SqlStatement[] {
  // To weigh each column against the user's work takes milliseconds a job: it is done only where there is some.
  const jobs = split(tree.jobs, ({ guid }) => withWork.has(guid));
  const historiesWithWork = new Set(jobs.touched.map(({ jobHistoryGuid }) => jobHistoryGuid));
  const jobHistories = split(tree.jobHistories, ({ guid }) => historiesWithWork.has(guid));
  const isOfJob = 'guid IN (SELECT jobHistoryGuid FROM job WHERE jobHistoryGuid IS NOT NULL)';
  return [
    store(JobEntity, jobs.others, hasWork),
    store(JobEntity, jobs.touched, isIn('guid', madeHere), OF_USER_ON_JOB),
    remove(JobHistoryEntity, tree.jobHistories, where(isOfJob)),
    store(JobHistoryEntity, jobHistories.others, isConcerned('guid')),
    store(JobHistoryEntity, jobHistories.touched, isUnheard('guid'), OF_USER_ON_HISTORY),
  ];
}

/** Lines stay that the user has changed, and all those of a registration of which the server has still to hear. */
function replaceEntries({ entries, jobHistories }: JobTree): SqlStatement[] {
  const isNewerHere = `${isChanged('guid')} OR ${isUnheard('jobHistoryGuid')}`;
  const isUntold = isOfUntold('jobHistoryGuid', 'jobHistory', jobHistories);
  return entries.flatMap(({ kind, rows }) => {
    // Pictures have their own life, since their files lie on the device.
    if (kind === PICTURES) return toUpsert(tableOf(kind.type), rows, PICTURE_FILE);
    // Later changes are counted from what the server has, whether it repeats that or not.
    const [now, known] = kind.amounts ?? [];
    if (known) for (const row of rows) Object.assign(row, { [known]: row[now as keyof Entry] });
    return replace(kind.type, rows, isNewerHere, isUntold);
  });
}

/** A job on which something waits stays on its lists when the server names none for it, and they stay with it. */
function replaceLists({ jobs, jobLists, listLinks }: JobTree): SqlStatement[] {
  const isOnNoList = where(
    `jobGuid IN
      (SELECT guid FROM job WHERE (${isNeeded}) AND guid NOT IN (SELECT value FROM json_each(:onLists)))`,
    { onLists: JSON.stringify(listLinks.map(({ jobGuid }) => jobGuid)) },
  );
  return [
    remove(
      LIST_LINKS,
      listLinks,
      anyOf(where(isOfJobMadeHere), isOfUntold('jobGuid', 'job', jobs), isOnNoList),
    ),
    ...replace(
      JobListEntity,
      jobLists,
      `guid = '${JobListDatabaseService.UNSYNCED_JOB_LIST_GUID}'`,
      where(`guid IN (SELECT jobListGuid FROM ${LIST_LINKS})`),
    ),
    {
      sql: `INSERT OR IGNORE INTO ${LIST_LINKS} (jobGuid, jobListGuid) VALUES (?, ?)`,
      rows: listLinks.map(({ jobGuid, jobListGuid }) => [jobGuid, jobListGuid]),
    },
  ];
}

/** A form that the user has filled in stays with its job until the server has it, and a deleted one stays away. */
function replaceForms({ jobs, formTemplates }: JobTree): SqlStatement[] {
  return [
    ...replace(
      JobFormTemplateEntity,
      formTemplates,
      `${isIn('guidForMainObject', madeHere)} OR ${isIn('formGuid', unsentForms)}`,
      isOfUntold('guidForMainObject', 'job', jobs),
    ),
    { sql: withoutDeletedForms },
  ];
}

/** Only a job that was made here keeps parts of its own, and any job the pictures without which it was sent. */
function replaceParts({ jobs, ...tree }: JobTree): SqlStatement[] {
  const isUntold = isOfUntold('jobGuid', 'job', jobs);
  const replacePart = <Row extends object>(type: RecordType<Row>, rows: readonly Row[]) =>
    replace(type, rows, isOfJobMadeHere, isUntold);
  const untoldProcedures = `SELECT guid FROM jobProcedure WHERE ${isUntold.sql}`;
  return [
    ...replace(
      JobProcedureDocumentLinkEntity,
      tree.procedureDocuments,
      isIn('jobProcedureGuid', `SELECT guid FROM jobProcedure WHERE jobGuid IN (${madeHere})`),
      where(`jobProcedureGuid IN (${untoldProcedures})`, isUntold.values),
    ),
    ...replacePart(JobProcedureEntity, tree.procedures),
    ...replacePart(JobResourceEntity, tree.resources),
    ...replacePart(JobJobGroupEntity, tree.jobGroups),
    ...replacePart(JobItemEntity, tree.items),
    ...replace(
      JobDocumentLinkEntity,
      tree.documents,
      `${isOfJobMadeHere} OR ${isIn('guid', picturesLeftBehind)}`,
      isUntold,
    ),
    ...replacePart(JobExpectedFaultEntity, tree.expectedFaults),
    ...replacePart(JobMSDocumentEntity, tree.managementSystemDocuments),
  ];
}

/** What belongs to a record of which the download does not tell: it came damaged, or stays for the work on it. */
function isOfUntold(column: string, table: string, told: readonly { guid: string }[]) {
  return where(
    `${column} IN (SELECT guid FROM ${table} WHERE guid NOT IN (SELECT value FROM json_each(:told)))`,
    { told: JSON.stringify(told.map(({ guid }) => guid)) },
  );
}

/** What has come is stored and what is missing goes, but for rows that are newer here or not told of. */
function replace<Row extends object>(
  type: RecordType<Row>,
  rows: readonly Row[],
  isNewerHere: string,
  isUntold: SqlCondition,
): SqlStatement[] {
  return [remove(type, rows, anyOf(where(isNewerHere), isUntold)), store(type, rows, isNewerHere)];
}

function store<Row extends object>(
  type: RecordType<Row>,
  rows: readonly Row[],
  isNewerHere: string,
  ofUser?: Record<string, string>,
): SqlStatement {
  const upsert = toUpsert(tableOf(type), rows, [], ofUser);
  return { ...upsert, sql: `${upsert.sql} AND NOT (${isNewerHere})` };
}

/** Rows that come again are not deleted first: most runs bring what is here already, and write nothing. */
function remove(type: RecordType<object> | string, rows: readonly object[], isKept: SqlCondition) {
  const { tableName, primaryColumns } = tableOf(type);
  const columns = primaryColumns.map(({ databaseName }) => databaseName as keyof object);
  const keys = rows.map((row) => columns.map((column) => row[column]).join(' '));
  const key = columns.map((column) => `"${column}"`).join(` || ' ' || `);
  const isMissing = where(`${key} NOT IN (SELECT value FROM json_each(:keys))`, {
    keys: JSON.stringify(keys),
  });
  return deleteWhere(tableName, allOf(isMissing, where(`NOT (${isKept.sql})`, isKept.values)));
}
