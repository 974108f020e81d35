import type { ComponentEntity } from '@/job/component/model/component.entity';
import type { ExpectedFaultEntity } from '@/job/expectedFault/model/expected-fault.entity';
import type { JobGroupEntity } from '@/job/jobGroup/model/job-group.entity';
import type { JobTemplateEntity } from '@/job/jobTemplate/model/job-template.entity';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { KINDS, type Entry, type Kind } from '@/job/JobHistory/services/job-history-kinds';
import type { ResourceEntity } from '@/job/resource/model/resource.entity';
import { JobCreateStatus } from '@/shared/model/types';
import type { UserEntity } from '@/shared/user/model/user.entity';
import { toRecordDate } from '@/tools/date-helpers';
import { newGuid } from '@/tools/guid';
import { castArray } from '@/tools/object-creator';
import { isNullOrEmpty, isTrue } from '@/tools/values';
import { JobDocumentLinkEntity } from '../model/job-document-link.entity';
import { JobExpectedFaultEntity } from '../model/job-expected-fault.entity';
import { JobJobGroupEntity } from '../model/job-job-group.entity';
import { JobResourceEntity } from '../model/job-resource.entity';
import { JobEntity } from '../model/job.entity';

/*
 * What happens to a job while it is being made. Lists are replaced, not changed, so that screens
 * which show one notice.
 */

/** `status` is "Final" for work that is done already: such a job has its registration from the start. */
export function createJobDraft(status: 'Open' | 'Final', unitGuid: string): JobEntity {
  const today = toRecordDate(new Date(new Date().setHours(0, 0, 0, 0)));
  const made = { unitGuid, createdOnClient: true };
  return Object.assign(new JobEntity(), made, {
    guid: newGuid(),
    createStatus: JobCreateStatus.New,
    nextDate: today,
    name: '',
    resources: [],
    jobGroups: [],
    documents: [],
    managementSystemDocuments: [],
    jobFormTemplates: [],
    expectedFaults: [],
    jobHistory:
      status === 'Final'
        ? Object.assign(new JobHistoryEntity(), made, {
            guid: newGuid(),
            doneDate: today,
            // It can be edited until the job is saved.
            status: 'Open',
            ...makeLists(() => []),
          })
        : undefined,
  });
}

/** As it was before it was written down as text, which keeps values alone. */
export function reviveJobDraft(written: JobEntity): JobEntity {
  const { jobHistory } = written;
  return Object.assign(new JobEntity(), written, {
    resources: castArray(JobResourceEntity, written.resources),
    jobGroups: castArray(JobJobGroupEntity, written.jobGroups),
    documents: castArray(JobDocumentLinkEntity, written.documents),
    expectedFaults: castArray(JobExpectedFaultEntity, written.expectedFaults),
    jobHistory:
      jobHistory &&
      Object.assign(
        new JobHistoryEntity(),
        jobHistory,
        makeLists(({ type, list }) => castArray(type, jobHistory[list])),
      ),
  });
}

/** The lists of all that can be booked on a registration. */
function makeLists(make: (kind: Kind) => Entry[] | undefined): object {
  return Object.fromEntries(KINDS.map((kind) => [kind.list, make(kind)]));
}

/** Nothing clears it. The template and what came with it stay. */
export function setComponent(job: JobEntity, component: ComponentEntity | null): void {
  job.componentGuid = component?.guid ?? null;
  job.componentNo = component?.componentNo ?? null;
  job.componentName = component?.name ?? null;
  job.componentNoStructure = component?.componentNoStructure ?? null;
  job.componentNameStructure = component?.componentNameStructure ?? null;
  job.componentTypeNo = component?.componentTypeNo ?? null;
  job.componentGPSLatitude = component?.gpsLatitude ?? null;
  job.componentGPSLongitude = component?.gpsLongitude ?? null;
  job.movesComponent = false;
}

export function setResponsible(job: JobEntity, user: UserEntity | null): void {
  job.responsibleUserGuid = user?.guid ?? null;
  job.responsibleUserNo = user?.userNo ?? null;
  job.responsibleUserName = user?.name ?? null;
}

export function addResource(
  job: JobEntity,
  { guid, resourceNo, description, isUser }: ResourceEntity,
  addedFromJobTemplate = false,
): void {
  if (job.resources?.some(({ resourceGuid }) => resourceGuid === guid)) return;
  const resource = Object.assign(new JobResourceEntity(), describePart(job), {
    resourceGuid: guid,
    resourceNo,
    resourceName: description,
    isUser,
    addedFromJobTemplate,
  });
  job.resources = [...(job.resources ?? []), resource];
}

export function removeResource(job: JobEntity, guid: string): void {
  job.resources = job.resources?.filter(({ resourceGuid }) => resourceGuid !== guid);
}

export function addJobGroup(
  job: JobEntity,
  { guid, jobGroupNo, name, itemUsageMandatoryOnJobHistory }: JobGroupEntity,
  addedFromJobTemplate = false,
): void {
  if (job.jobGroups?.some(({ jobGroupGuid }) => jobGroupGuid === guid)) return;
  const jobGroup = Object.assign(new JobJobGroupEntity(), describePart(job), {
    jobGroupGuid: guid,
    jobGroupNo,
    jobGroupName: name,
    itemUsageMandatoryOnJobHistory,
    addedFromJobTemplate,
  });
  job.jobGroups = [...(job.jobGroups ?? []), jobGroup];
}

export function removeJobGroup(job: JobEntity, guid: string): void {
  job.jobGroups = job.jobGroups?.filter(({ jobGroupGuid }) => jobGroupGuid !== guid);
}

/** The fault's own guid is what tells the server which one it is. */
export function addExpectedFaultToCreateJob(
  job: JobEntity,
  { guid, unitGuid, expectedFaultNo, name }: ExpectedFaultEntity,
): void {
  if (job.expectedFaults?.some((expected) => expected.guid === guid)) return;
  const values = { guid, unitGuid, jobGuid: job.guid, expectedFaultNo, name };
  const expected = Object.assign(new JobExpectedFaultEntity(), values);
  job.expectedFaults = [...(job.expectedFaults ?? []), expected];
}

export function removeExpectedFaultToCreateJob(job: JobEntity, expectedFaultGuid: string): void {
  job.expectedFaults = job.expectedFaults?.filter(({ guid }) => guid !== expectedFaultGuid);
}

/** The template must be complete. A former one is cleared first. */
export function setJobTemplate(job: JobEntity, template: JobTemplateEntity): void {
  job.jobTemplate = template;
  job.jobTemplateGuid = template.guid;
  job.jobTemplateNo = template.templateNo;
  job.jobTemplateName = template.templateName;
  if (!isNullOrEmpty(template.jobName)) job.name = template.jobName;
  if (!isNullOrEmpty(template.jobText)) job.text = template.jobText;
  for (const { jobGroup } of template.jobGroups ?? []) {
    if (jobGroup) addJobGroup(job, jobGroup, true);
  }
  for (const { resource } of template.resources ?? []) {
    if (resource && !isTrue(resource.deleted)) addResource(job, resource, true);
  }
}

/** Takes back what came with the template, but nothing that the user has written or added himself. */
export function clearJobTemplate(job: JobEntity): void {
  const { jobTemplate } = job;
  if (jobTemplate && job.name === jobTemplate.jobName) job.name = null;
  if (jobTemplate && job.text === jobTemplate.jobText) job.text = null;
  job.jobGroups = job.jobGroups?.filter(({ addedFromJobTemplate }) => !addedFromJobTemplate);
  job.resources = job.resources?.filter(({ addedFromJobTemplate }) => !addedFromJobTemplate);
  job.jobTemplate = null;
  job.jobTemplateGuid = null;
  job.jobTemplateNo = null;
  job.jobTemplateName = null;
}

function describePart({ guid: jobGuid, unitGuid }: JobEntity) {
  return { guid: newGuid(), unitGuid, jobGuid, createdOnClient: true };
}
