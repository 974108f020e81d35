import { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import { JobHistoryItemEntity } from '@/job/JobHistory/model/job-history-item.entity';
import { JobHistoryPictureEntity } from '@/job/JobHistory/model/job-history-picture.entity';
import { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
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

/**
 * Whatever has a change that the server has not taken. A picture waits on its own: what it belongs to
 * may have been sent, and must not be sent again for it.
 */
const changed = (['objectGuid', 'primaryReferenceGuid'] as const)
  .map((column) => selectPending(column, `${column} <> '' AND changeType <> 'Images'`))
  .join(' UNION ');

/** A registration that the server no longer lists stays as long as a picture has to follow it. */
const awaitsPicture = `ifnull(jobHistoryGuid, '') IN (${selectPending('primaryReferenceGuid', `primaryReferenceGuid <> '' AND changeType = 'Images'`)})`;

/** Their jobs have gone without them: they are nowhere but here. */
const picturesLeftBehind = selectPending('objectGuid', `changeType = 'JobPicture'`);

const isIn = (column: string, guids: string) => `ifnull(${column}, '') IN (${guids})`;

const ofChangedHistory = isIn('jobHistoryGuid', changed);

const hasWork = `${isIn('guid', changed)} OR ${ofChangedHistory} OR ${awaitsPicture}`;

/** The work on a job that the server lists no longer must still be found; to a sub-job leads its main job. */
const isKept =
  `${hasWork} OR guid IN ` +
  `(SELECT mainJobGuid FROM job WHERE mainJobGuid IS NOT NULL AND (${hasWork}))`;

const madeHere = `SELECT guid FROM job WHERE ${getBooleanWhereClause(true, 'createdOnClient')}`;

/** The server does not know yet which of the job's forms they are. */
const unsentForms = 'SELECT guid FROM kolvaneForm WHERE draft = 1 OR changedOnIpad = 1';

/** The server still names forms of whose deletion it has not heard. */
const withoutDeletedForms = `UPDATE jobFormTemplate SET formGuid = NULL
  WHERE EXISTS (SELECT 1 FROM kolvaneForm WHERE guid = formGuid AND deletedInApp = 1)`;

/** The server knows nothing of a picture's file on the device. */
const PICTURE_FILE = ['fileLocation', 'markDeleted', 'uploaded'];

const LIST_LINKS = 'job_job_lists_job_list';

/**
 * Nobody knows whether a change on its way has arrived until the server tells what it has. From that the next
 * change is counted, also when the user gives this one up.
 */
function acceptAmountsOnTheirWay(
  table: string,
  column: string,
  amounts: readonly [guid: string, amount: unknown][],
): SqlStatement {
  const onTheirWay = selectPending('objectGuid', 'syncLock IS NOT NULL');
  const amount = `SELECT value FROM json_each(?) WHERE key = ${table}.guid`;
  const known = JSON.stringify(Object.fromEntries(amounts));
  return {
    sql:
      `UPDATE ${table} SET ${column} = (${amount}), createdOnClient = 0 ` +
      `WHERE guid IN (${onTheirWay}) AND EXISTS (${amount})`,
    rows: [[known, known]],
  };
}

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

/**
 * Puts the server's jobs in the place of the stored ones. Work that the server does not have yet stays:
 * changed registrations with all that is booked on them, their jobs, and jobs made on the device, with
 * all their parts. Pictures have their own life, since their files lie on the device.
 */
export function replaceJobTree(
  delivered: readonly JobEntity[],
  tables: Pick<BaseDatabaseEntity<JobEntity>, 'upsertStatement'>,
): SqlStatement[] {
  const tree = sortJobTree(delivered);
  // Later changes are counted from what the server has, whether it repeats that or not.
  for (const hours of tree.bookedHours) hours.apiManhour = hours.manhour;
  for (const line of tree.usedItems) line.apiQuantity = line.quantity;
  const replace = <Row extends object>(
    type: RecordType<Row>,
    rows: readonly Row[],
    isNewerHere: string,
    isAwaited = 'FALSE',
    ...values: string[]
  ): SqlStatement[] => {
    const { tableName, primaryColumns } = BaseDatabaseEntity.connection.getMetadata(type);
    const keys = primaryColumns.map((column) => column.databaseName as keyof Row & string);
    const upsert = tables.upsertStatement(rows, type);
    return [
      deleteMissing(
        tableName,
        keys,
        rows.map((row) => keys.map((key) => row[key])),
        `${isNewerHere} OR ${isAwaited}`,
        ...values,
      ),
      { ...upsert, sql: `${upsert.sql} AND NOT (${isNewerHere})` },
    ];
  };
  const ofJobMadeHere = isIn('jobGuid', madeHere);
  const histories = JSON.stringify(tree.jobHistories.map(({ guid }) => guid));
  const replaceLines = <Row extends object>(type: RecordType<Row>, rows: readonly Row[]) =>
    replace(
      type,
      rows,
      ofChangedHistory,
      `(${awaitsPicture} AND jobHistoryGuid NOT IN (SELECT value FROM json_each(?)))`,
      histories,
    );
  const jobs = JSON.stringify(tree.jobs.map(({ guid }) => guid));
  const ofUnlistedJob = (column: string) =>
    `${column} IN (SELECT guid FROM job WHERE guid NOT IN (SELECT value FROM json_each(?)))`;
  const replaceParts = <Row extends object>(type: RecordType<Row>, rows: readonly Row[]) =>
    replace(type, rows, ofJobMadeHere, ofUnlistedJob('jobGuid'), jobs);

  return [
    ...replace(JobEntity, tree.jobs, `${isIn('guid', changed)} OR ${ofChangedHistory}`, isKept),
    ...replace(
      JobHistoryEntity,
      tree.jobHistories,
      isIn('guid', changed),
      `guid IN (SELECT jobHistoryGuid FROM job WHERE ${awaitsPicture})`,
    ),
    acceptAmountsOnTheirWay(
      'jobHistoryResource',
      'apiManhour',
      tree.bookedHours.map(({ guid, manhour }) => [guid, manhour ?? 0]),
    ),
    acceptAmountsOnTheirWay(
      'jobHistoryItem',
      'apiQuantity',
      tree.usedItems.map(({ guid, quantity }) => [guid, quantity ?? 0]),
    ),
    ...replaceLines(JobHistoryResourceEntity, tree.bookedHours),
    ...replaceLines(JobHistoryResponseEntity, tree.responses),
    ...replaceLines(JobHistoryItemEntity, tree.usedItems),
    tables.upsertStatement(tree.pictures, JobHistoryPictureEntity, PICTURE_FILE),

    deleteMissing(
      LIST_LINKS,
      ['jobGuid', 'jobListGuid'],
      tree.listLinks,
      `${ofJobMadeHere} OR jobGuid IN (SELECT guid FROM job WHERE (${isKept})
        AND guid NOT IN (SELECT value FROM json_each(?)))`,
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
      jobs,
    ),
    { sql: withoutDeletedForms },
    ...replace(
      JobProcedureDocumentLinkEntity,
      tree.procedureDocuments,
      isIn('jobProcedureGuid', `SELECT guid FROM jobProcedure WHERE ${ofJobMadeHere}`),
      `jobProcedureGuid IN (SELECT guid FROM jobProcedure WHERE ${ofUnlistedJob('jobGuid')})`,
      jobs,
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
      jobs,
    ),
    ...replaceParts(JobExpectedFaultEntity, tree.expectedFaults),
    ...replaceParts(JobMSDocumentEntity, tree.managementSystemDocuments),
  ];
}
