import { NEW_JOB_PATH } from '@/job/Job/model/new-job-path';
import type { Screen } from './pane-routes';

const newJob = (path: string, load: Screen['load']): Screen => ({
  path: NEW_JOB_PATH + path,
  load,
  guarded: 'always',
});

/** The job that is being made, and where its parts are picked. */
export const newJobScreens: readonly Screen[] = [
  newJob('', () =>
    import('@/job/Job/components/create-job/create-job.component').then(
      (m) => m.CreateJobComponent,
    ),
  ),
  newJob('/component', () =>
    import('@/job/Job/components/create-job/job-component-search.component').then(
      (m) => m.JobComponentSearchComponent,
    ),
  ),
  newJob('/JobTemplateSearch', () =>
    import('@/job/Job/components/create-job/job-job-template-search.component').then(
      (m) => m.JobJobTemplateSearchComponent,
    ),
  ),
  newJob('/ResponsibleSearch', () =>
    import('@/job/Job/components/create-job/job-responsible-search.component').then(
      (m) => m.JobResponsibleSearchComponent,
    ),
  ),
  newJob('/Resources/search', () =>
    import('@/job/Job/components/create-job/job-resource-search.component').then(
      (m) => m.JobResourceSearchComponent,
    ),
  ),
  newJob('/JobGroups/search', () =>
    import('@/job/Job/components/create-job/job-job-group-search.component').then(
      (m) => m.JobJobGroupSearchComponent,
    ),
  ),
  newJob('/ExpectedFault/Search', () =>
    import('@/job/Job/components/create-job/job-expected-fault-search.component').then(
      (m) => m.JobExpectedFaultSearchComponent,
    ),
  ),
  newJob('/ExpectedFault', () =>
    import('@/job/Job/components/job-expected-fault/job-expected-fault.component').then(
      (m) => m.JobExpectedFaultComponent,
    ),
  ),
  newJob('/CreateJobDocuments', () =>
    import('@/job/Job/components/create-job/create-job-document.component').then(
      (m) => m.CreateJobDocumentComponent,
    ),
  ),
];
