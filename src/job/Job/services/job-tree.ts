import type { JobFormTemplateEntity } from '@/forms/model/job-form-template.entity';
import type { JobHistoryItemEntity } from '@/job/JobHistory/model/job-history-item.entity';
import type { JobHistoryPictureEntity } from '@/job/JobHistory/model/job-history-picture.entity';
import type { JobHistoryResourceEntity } from '@/job/JobHistory/model/job-history-resource.entity';
import type { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import type { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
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
interface JobTree {
  jobs: readonly JobEntity[];
  jobLists: JobListEntity[];
  /** Guids of a job and of a list that it is on. */
  listLinks: [string, string][];
  jobHistories: JobHistoryEntity[];
  bookedHours: JobHistoryResourceEntity[];
  responses: JobHistoryResponseEntity[];
  usedItems: JobHistoryItemEntity[];
  pictures: JobHistoryPictureEntity[];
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

/** Whether an answer is a list of whole jobs: the stored jobs give way to it. */
export function isJobTree(answer: unknown): answer is JobEntity[] {
  return Array.isArray(answer) && answer.every(isWholeJob);
}

function isWholeJob(job: Partial<JobEntity> | null): boolean {
  return (
    !!job?.guid &&
    Array.isArray(job.jobLists) &&
    (!job.jobHistory || isWholeJobHistory(job.jobHistory)) &&
    (job.jobProcedures ?? []).every((procedure) => Array.isArray(procedure.documents))
  );
}

function isWholeJobHistory(jobHistory: Partial<JobHistoryEntity>): boolean {
  const { guid, resources, responses, items, jobHistoryPictures } = jobHistory;
  return !!guid && [resources, responses, items, jobHistoryPictures].every(Array.isArray);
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
    listLinks: partsOf((job) => job.jobLists?.map((list) => [job.guid, list.guid])),
    jobHistories: histories,
    bookedHours: histories.flatMap((history) => history.resources ?? []),
    responses: histories.flatMap((history) => history.responses ?? []),
    usedItems: histories.flatMap((history) => history.items ?? []),
    pictures: histories.flatMap((history) => history.jobHistoryPictures ?? []),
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
  const { resources, responses, items, jobHistoryPictures } = jobHistory;
  for (const list of [resources, responses, items, jobHistoryPictures]) {
    for (const part of list ?? []) part.jobHistoryGuid = jobHistory.guid;
  }
}
