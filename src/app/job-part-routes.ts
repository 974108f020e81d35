import type { Screen } from './pane-routes';

const onJob = (path: string, load: Screen['load']): Screen => ({
  path: `JobList/:jobListGuid/Job/:jobGuid/${path}`,
  load,
});
/** Also on a job that is related to the one in the list. */
const onEveryJob = (path: string, load: Screen['load']): Screen[] => [
  onJob(path, load),
  onJob(`RelatedJobs/:relatedJobGuid/${path}`, load),
];

/** What the office says about a job. */
export const jobPartScreens: readonly Screen[] = [
  {
    path: 'JobList/ShowJobsOnMap/:CacheKey',
    load: () =>
      import('@/job/Job/components/show-jobs-on-map/show-jobs-on-map.component').then(
        (m) => m.ShowJobsOnMapComponent,
      ),
  },
  ...onEveryJob('JobText', () =>
    import('@/job/Job/components/job-text/job-text.component').then((m) => m.JobTextComponent),
  ),
  ...onEveryJob('Documents', () =>
    import('@/job/Job/components/job-documents/job-documents.component').then(
      (m) => m.JobDocumentsComponent,
    ),
  ),
  onJob('MSDocuments', () =>
    import('@/job/Job/components/job-msdocuments/job-msdocuments.component').then(
      (m) => m.JobMSDocumentsComponent,
    ),
  ),
  onJob('Component', () =>
    import('@/job/Job/components/job-component/job-component.component').then(
      (m) => m.JobComponentComponent,
    ),
  ),
  onJob('Procedures', () =>
    import('@/job/Job/components/job-procedures/job-procedures.component').then(
      (m) => m.JobProceduresComponent,
    ),
  ),
  onJob('ExpectedFaults', () =>
    import('@/job/Job/components/job-expected-fault/job-expected-fault.component').then(
      (m) => m.JobExpectedFaultComponent,
    ),
  ),
  onJob('JobFormTemplates', () =>
    import('@/job/Job/components/job-forms/job-formtemplates.component').then(
      (m) => m.JobFormTemplatesComponent,
    ),
  ),
  onJob('JobActivationForms', () =>
    import('@/job/Job/components/job-forms/job-activation-forms.component').then(
      (m) => m.JobActivationFormsComponent,
    ),
  ),
  onJob('JobCompletionForms', () =>
    import('@/job/Job/components/job-forms/job-completion-forms.component').then(
      (m) => m.JobCompletionFormsComponent,
    ),
  ),
  onJob('Items', () =>
    import('@/job/Job/components/job-items/job-items.component').then((m) => m.JobItemsComponent),
  ),
  onJob('RelatedJobs', () =>
    import('@/job/Job/components/related-jobs/related-jobs.component').then(
      (m) => m.RelatedJobsComponent,
    ),
  ),
  onJob('RelatedJobs/:relatedJobGuid', () =>
    import('@/job/Job/components/related-job/related-job.component').then(
      (m) => m.RelatedJobComponent,
    ),
  ),
];
