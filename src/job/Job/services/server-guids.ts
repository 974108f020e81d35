import { selectPending } from '@/shared/changeLog/services/pending-statements';
import type { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, type SqlStatement } from '@/tools/database/sql';
import type { JobEntity } from '../model/job.entity';
import { followHistory } from './job-arrival';

type Tables = Pick<BaseDatabaseEntity<JobEntity>, 'executeRawQuery'>;

/**
 * The server may name what was made here by guids of its own, and a download may be the first to tell them:
 * what waits here follows, before the downloaded jobs are stored.
 */
export async function followServerGuids(
  jobs: readonly JobEntity[],
  tables: Tables,
): Promise<SqlStatement[]> {
  const unnamed = await getUnnamedHistories(tables);
  leaveOutCopies(jobs, await getHeldLines(tables), unnamed);
  return jobs.flatMap(({ guid, jobHistory }) => {
    const ours = unnamed.get(guid);
    return ours && jobHistory ? followHistory(ours, jobHistory.guid) : [];
  });
}

/** The registrations, by job, that went with a new job: its answer did not tell their guids. */
async function getUnnamedHistories(tables: Tables): Promise<Map<string, string>> {
  const rows = await tables.executeRawQuery<{ guid: string; jobHistoryGuid: string }>(
    `SELECT job.guid, jobHistoryGuid FROM job JOIN jobHistory ON jobHistory.guid = jobHistoryGuid
      WHERE ${getBooleanWhereClause(true, 'jobHistory.createdOnClient')}
      AND jobHistoryGuid NOT IN (${selectPending('objectGuid')})`,
  );
  return new Map(rows.map(({ guid, jobHistoryGuid }) => [guid, jobHistoryGuid]));
}

/** What the server has, or may have, of registrations that it lacks a change of. */
function getHeldLines(tables: Tables): Promise<HeldLine[]> {
  const ofChangedHistory = selectPending('primaryReferenceGuid', `changeType <> 'Images'`);
  const onTheirWay = selectPending('objectGuid', 'syncLock IS NOT NULL');
  const select = (table: string, name: string, amount: string, apiAmount: string) =>
    `SELECT guid, jobHistoryGuid, ${name} AS name, ${amount} AS amount, ${apiAmount} AS apiAmount,
      guid IN (${selectPending('objectGuid')}) AS isChanged FROM ${table} WHERE jobHistoryGuid IN (${ofChangedHistory})
      AND (${getBooleanWhereClause(false, 'createdOnClient')} OR guid IN (${onTheirWay}))`;
  return tables.executeRawQuery<HeldLine>(
    [
      select('jobHistoryResource', 'resourceNo', 'manhour', 'apiManhour'),
      select('jobHistoryItem', 'itemGuid', 'quantity', 'apiQuantity'),
      select('jobHistoryResponse', 'createUserGuid', 'NULL', 'NULL'),
    ].join(' UNION ALL '),
  );
}

/** Hours, an item or a remark of a registration that stays as it is here, because the server lacks a change. */
interface HeldLine {
  guid: string;
  jobHistoryGuid: string;
  /** The resource, the item or the author. */
  name: string | null;
  amount: number | null;
  /** The amount at the server's last word. */
  apiAmount: number | null;
  isChanged: 0 | 1;
}

interface DeliveredLine {
  guid: string;
  name: string | null | undefined;
  amount?: number | null;
}

/**
 * The server may have taken a line, given it a guid of its own, and its answer was lost. Then ours stays
 * until the next run has asked, and the server's copy must not stand beside it.
 */
function leaveOutCopies(
  jobs: readonly JobEntity[],
  held: readonly HeldLine[],
  unnamed: ReadonlyMap<string, string>,
): void {
  for (const { guid, jobHistory } of held.length > 0 ? jobs : []) {
    const ofHistory = held.filter(
      ({ jobHistoryGuid, isChanged }) =>
        jobHistoryGuid === jobHistory?.guid ||
        // Only what is changed follows the registration to its new guid.
        (isChanged && jobHistoryGuid === unnamed.get(guid)),
    );
    if (!jobHistory || ofHistory.length === 0) continue;
    const { resources, items, responses } = jobHistory;
    jobHistory.resources = withoutCopies(resources, ofHistory, (line) => ({
      guid: line.guid,
      name: line.resourceNo,
      amount: line.manhour,
    }));
    jobHistory.items = withoutCopies(items, ofHistory, (line) => ({
      guid: line.guid,
      name: line.itemGuid,
      amount: line.quantity,
    }));
    jobHistory.responses = withoutCopies(responses, ofHistory, (line) => ({
      guid: line.guid,
      name: line.createUserGuid,
    }));
  }
}

function withoutCopies<Line>(
  lines: Line[] | undefined,
  held: HeldLine[],
  describe: (line: Line) => DeliveredLine,
): Line[] | undefined {
  const delivered = new Set(lines?.map((line) => describe(line).guid));
  const known = new Set(held.map(({ guid }) => guid));
  const unnamed = held.filter(({ guid }) => !delivered.has(guid));
  return lines?.filter((line) => {
    const { guid, name, amount = null } = describe(line);
    const index = unnamed.findIndex(
      (ours) => ours.name === name && [ours.amount, ours.apiAmount].includes(amount),
    );
    if (known.has(guid) || index < 0) return true;
    unnamed.splice(index, 1);
    return false;
  });
}
