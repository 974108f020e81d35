import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import type { LineLists } from '@/job/JobHistory/services/job-history-kinds';
import { toQuantity, withoutDeleted } from '@/job/JobHistory/services/job-history-totals';
import type { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { statement, type SqlStatement } from '@/tools/database/sql';
import { JobDocumentLinkEntity } from '../model/job-document-link.entity';
import { JobExpectedFaultEntity } from '../model/job-expected-fault.entity';
import { JobJobGroupEntity } from '../model/job-job-group.entity';
import { JobResourceEntity } from '../model/job-resource.entity';
import { JobEntity } from '../model/job.entity';
import { JobListDatabaseService } from './job-list-database.service';
import { sortJobTree } from './job-tree';

/** A job that was made here, with all its parts and its place among the added jobs. */
export function storeNewJob(
  draft: JobEntity,
  tables: Pick<BaseDatabaseEntity<JobEntity>, 'upsertStatement'>,
): SqlStatement[] {
  const { jobHistory } = draft;
  // The draft stays as it is: the user goes on with it when it cannot be stored.
  const job = Object.assign(new JobEntity(), draft, {
    jobHistory: jobHistory && finalize(jobHistory),
  });
  const tree = sortJobTree([job]);
  return [
    tables.upsertStatement(tree.jobs, JobEntity),
    tables.upsertStatement(tree.resources, JobResourceEntity),
    tables.upsertStatement(tree.jobGroups, JobJobGroupEntity),
    tables.upsertStatement(tree.expectedFaults, JobExpectedFaultEntity),
    tables.upsertStatement(tree.documents, JobDocumentLinkEntity),
    tables.upsertStatement(tree.jobHistories, JobHistoryEntity),
    ...tree.entries.map(({ kind, rows }) => tables.upsertStatement(rows, kind.type)),
    statement(
      'INSERT OR IGNORE INTO job_job_lists_job_list (jobGuid, jobListGuid) VALUES (?, ?)',
      job.guid,
      JobListDatabaseService.UNSYNCED_JOB_LIST_GUID,
    ),
  ];
}

/** What was entered and taken back again never existed. */
function finalize(jobHistory: JobHistoryEntity): JobHistoryEntity {
  const lines = {
    resources: withoutDeleted(jobHistory.resources),
    responses: withoutDeleted(jobHistory.responses),
    items: withoutDeleted(jobHistory.items).filter(({ quantity }) => toQuantity(quantity) !== 0),
  } satisfies LineLists;
  return Object.assign(new JobHistoryEntity(), jobHistory, lines, { status: 'Final' });
}
