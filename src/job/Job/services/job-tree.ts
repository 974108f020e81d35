import type { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import type { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { KINDS, type Entry, type Kind } from '@/job/JobHistory/services/job-history-kinds';
import type { JobDocumentLinkEntity } from '../model/job-document-link.entity';
import type { JobExpectedFaultEntity } from '../model/job-expected-fault.entity';
import type { JobItemEntity } from '../model/job-item.entity';
import type { JobJobGroupEntity } from '../model/job-job-group.entity';
import type { JobListEntity } from '../model/job-list.entity';
import type { JobMSDocumentEntity } from '../model/job-ms-document.entity';
import type { JobProcedureDocumentLinkEntity } from '../model/job-procedure-document-link.entity';
import type { JobProcedureEntity } from '../model/job-procedure.entity';
import type { JobResourceEntity } from '../model/job-resource.entity';
import type { JobEntity } from '../model/job.entity';
import { updateGpsGeometricData } from './job-position';

/** The records of many jobs, sorted by the table that holds them. */
export interface JobTree {
  jobs: readonly JobEntity[];
  jobLists: JobListEntity[];
  /** Which job is on which list. */
  listLinks: { jobGuid: string; jobListGuid: string }[];
  jobHistories: JobHistoryEntity[];
  /** What is booked on the job histories, kind by kind. */
  entries: { kind: Kind; rows: Entry[] }[];
  formTemplates: JobFormTemplateEntity[];
  procedures: JobProcedureEntity[];
  procedureDocuments: JobProcedureDocumentLinkEntity[];
  resources: JobResourceEntity[];
  jobGroups: JobJobGroupEntity[];
  items: JobItemEntity[];
  documents: JobDocumentLinkEntity[];
  expectedFaults: JobExpectedFaultEntity[];
  managementSystemDocuments: JobMSDocumentEntity[];
}

/**
 * Fails for a job that lacks what jobs always have. The stored job gives way to the one that comes: what
 * was lost on the way must not count as "none".
 */
export function requireWholeJob(job: JobEntity): JobEntity {
  const { jobHistory, jobProcedures } = job;
  const always = [
    job.jobLists,
    ...(jobHistory ? KINDS.map(({ list }) => jobHistory[list]) : []),
    ...(jobProcedures ?? []).map(({ documents }) => documents),
  ];
  const atTimes = [
    job.jobFormTemplates,
    job.resources,
    job.jobGroups,
    job.items,
    jobProcedures,
    job.documents,
    job.managementSystemDocuments,
    job.expectedFaults,
  ];
  const lists: unknown[] = [...always, ...atTimes.map((list) => list ?? [])];
  const records = [job, ...(jobHistory ? [jobHistory] : []), ...lists.flat()];
  if (!lists.every(Array.isArray) || !records.every(hasGuid)) {
    throw new Error('The job is not whole.');
  }
  return job;
}

function hasGuid(record: unknown): boolean {
  return !!(record as { guid?: string } | null)?.guid;
}

/** Ties the parts to their jobs, as the server leaves that out, and sorts them by table. */
export function sortJobTree(jobs: readonly JobEntity[]): JobTree {
  const histories = jobs.flatMap((job) => job.jobHistory ?? []);
  const partsOf = <Part>(list: (job: JobEntity) => Part[] | null | undefined) =>
    jobs.flatMap((job) => list(job) ?? []);

  for (const job of jobs) tieParts(job);
  return {
    jobs,
    // Every job brings its lists along: of a list that several jobs are on, the last copy counts.
    jobLists: [
      ...new Map(partsOf((job) => job.jobLists).map((list) => [list.guid, list])).values(),
    ],
    listLinks: partsOf((job) =>
      job.jobLists?.map((list) => ({ jobGuid: job.guid, jobListGuid: list.guid })),
    ),
    jobHistories: histories,
    entries: KINDS.map((kind) => ({
      kind,
      rows: histories.flatMap((history): Entry[] => history[kind.list] ?? []),
    })),
    formTemplates: partsOf((job) => job.jobFormTemplates),
    procedures: partsOf((job) => job.jobProcedures),
    procedureDocuments: partsOf((job) => job.jobProcedures).flatMap(
      ({ documents }) => documents ?? [],
    ),
    resources: partsOf((job) => job.resources),
    jobGroups: partsOf((job) => job.jobGroups),
    items: partsOf((job) => job.items),
    documents: partsOf((job) => job.documents),
    expectedFaults: partsOf((job) => job.expectedFaults),
    managementSystemDocuments: partsOf((job) => job.managementSystemDocuments),
  };
}

function tieParts(job: JobEntity): void {
  updateGpsGeometricData(job);
  for (const link of job.jobFormTemplates ?? []) link.guidForMainObject = job.guid;
  for (const document of job.documents ?? []) document.jobGuid = job.guid;
  for (const fault of job.expectedFaults ?? []) fault.jobGuid = job.guid;
  for (const procedure of job.jobProcedures ?? []) {
    procedure.jobGuid = job.guid;
    for (const document of procedure.documents ?? []) document.jobProcedureGuid = procedure.guid;
  }
  const { jobHistory } = job;
  if (!jobHistory) return;
  job.jobHistoryGuid = jobHistory.guid;
  for (const { list } of KINDS) {
    for (const entry of jobHistory[list] ?? []) entry.jobHistoryGuid = jobHistory.guid;
  }
}
