import { selectPending } from '@/shared/changeLog/services/pending-statements';
import type { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, statement, type SqlStatement } from '@/tools/database/sql';
import type { JobEntity } from '../model/job.entity';
import { describeReunion } from './job-arrival';

type Tables = Pick<BaseDatabaseEntity<JobEntity>, 'executeRawQuery'>;

interface NewJob {
  guid: string;
  jobHistoryGuid: string | null;
  unitGuid: string | null;
  componentGuid: string | null;
  name: string | null;
  text: string | null;
}

/** Hours, an item or a remark: the resource, the item or the text, and how much. */
type Line = [name: unknown, amount?: unknown];

/**
 * A server may take a new job and fail all the same, with each attempt: it never says under which guid it has the
 * job, and each run would put our state of it over what was done on its copy. So a job that was on its way is
 * recognised when a download first brings it, by all that it holds.
 */
export async function uniteWithArrivedJobs(
  jobs: readonly JobEntity[],
  tables: Tables,
): Promise<SqlStatement[]> {
  const unsure = await getUnsureJobs(tables);
  if (unsure.length === 0) return [];
  const stored = await tables.executeRawQuery<{ guid: string }>('SELECT guid FROM job');
  const known = new Set(stored.map(({ guid }) => guid));
  const statements: SqlStatement[] = [];
  for (const ours of unsure) {
    const booked = await getLines(ours, tables);
    const copy = jobs.find((job) => !known.has(job.guid) && isSameJob(ours, job, booked));
    if (!copy) continue;
    known.add(copy.guid);
    const jobHistoryGuid = copy.jobHistory?.guid;
    statements.push(acceptChanges(ours), ...describeReunion(ours, { ...copy, jobHistoryGuid }));
  }
  return statements;
}

/** Nobody knows whether they have arrived. What else must go to them needs the server's answer. */
function getUnsureJobs(tables: Tables): Promise<NewJob[]> {
  const onTheirWay = selectPending(
    'objectGuid',
    `changeType = 'CreateJob' AND syncLock IS NOT NULL`,
  );
  const moved = selectPending('primaryReferenceGuid', `changeType LIKE '%GPSCoordinate'`);
  return tables.executeRawQuery<NewJob>(
    `SELECT guid, jobHistoryGuid, unitGuid, componentGuid, name, text FROM job
      WHERE guid IN (${onTheirWay}) AND guid NOT IN (${moved})
      AND NOT EXISTS (SELECT 1 FROM jobDocumentLink
        WHERE jobGuid = job.guid AND ${getBooleanWhereClause(false, 'uploaded')})
      AND NOT EXISTS (SELECT 1 FROM jobHistory WHERE guid = jobHistoryGuid AND status = 'Final')`,
  );
}

async function getLines({ jobHistoryGuid }: NewJob, tables: Tables): Promise<Line[]> {
  const select = (table: string, name: string, amount: string) =>
    `SELECT ${name} AS name, ${amount} AS amount FROM ${table}
      WHERE jobHistoryGuid = ? AND ${getBooleanWhereClause(false, 'deleted')}`;
  const rows = await tables.executeRawQuery<{ name: unknown; amount: unknown }>(
    [
      select('jobHistoryResource', 'resourceNo', 'manhour'),
      select('jobHistoryItem', 'itemGuid', 'quantity'),
      select('jobHistoryResponse', 'text', 'NULL'),
    ].join(' UNION ALL '),
    [jobHistoryGuid, jobHistoryGuid, jobHistoryGuid],
  );
  return rows.map(({ name, amount }) => [name, amount]);
}

function isSameJob(ours: NewJob, copy: JobEntity, booked: Line[]): boolean {
  const { jobHistory } = copy;
  const delivered: Line[] = [
    ...(jobHistory?.resources ?? []).map((line): Line => [line.resourceNo, line.manhour]),
    ...(jobHistory?.items ?? []).map((line): Line => [line.itemGuid, line.quantity]),
    ...(jobHistory?.responses ?? []).map((line): Line => [line.text]),
  ];
  const columns = ['unitGuid', 'componentGuid', 'name', 'text'] as const;
  return (
    columns.every((column) => (ours[column] ?? '') === (copy[column] ?? '')) &&
    // Many jobs have the same name. With nothing booked, there is nothing to lose by sending it again.
    booked.length > 0 &&
    describe(booked) === describe(delivered)
  );
}

const describe = (lines: Line[]) =>
  JSON.stringify(lines.map(([name, amount]) => JSON.stringify([name, amount ?? null])).sort());

/** The copy has all of it. Pictures wait for their files, and follow. */
function acceptChanges({ guid, jobHistoryGuid }: NewJob): SqlStatement {
  return statement(
    `UPDATE changeLog SET synced = 1, syncLock = NULL, hasSyncErrors = 0, refusal = NULL
      WHERE changeType <> 'Images' AND (objectGuid IN (?, ?) OR primaryReferenceGuid IN (?, ?))`,
    guid,
    jobHistoryGuid,
    guid,
    jobHistoryGuid,
  );
}
