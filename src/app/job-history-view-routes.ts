import type { Screen } from './pane-routes';

/** Finished work can be looked at from a job, from the job's component, and from the component register. */
const LISTS = [
  'JobList/:jobListGuid/Job/:jobGuid/JobJobHistoryView',
  'JobList/:jobListGuid/Job/:jobGuid/Component/ComponentJobHistoryView',
  'MoveComponentSearch/:componentGuid/Component/ComponentJobHistoryView',
];
const below = (path: string, load: Screen['load']): Screen[] =>
  LISTS.map((list) => ({ path: list + path, load }));

export const jobHistoryViewScreens: readonly Screen[] = [
  ...below('', () =>
    import('@/job/JobHistory/components/job-history-view/job-history-view-list.component').then(
      (m) => m.JobHistoryViewListComponent,
    ),
  ),
  ...below('/:jobHistoryGuid', () =>
    import('@/job/JobHistory/components/job-history-view/job-history-view.component').then(
      (m) => m.JobHistoryViewComponent,
    ),
  ),
  ...below('/:jobHistoryGuid/Items', () =>
    import('@/job/JobHistory/components/job-history-view/job-history-view-items.component').then(
      (m) => m.JobHistoryViewItemsComponent,
    ),
  ),
  ...below('/:jobHistoryGuid/Resources', () =>
    import('@/job/JobHistory/components/job-history-view/job-history-view-resources.component').then(
      (m) => m.JobHistoryViewResourcesComponent,
    ),
  ),
  ...below('/:jobHistoryGuid/Documents', () =>
    import('@/job/JobHistory/components/job-history-view/job-history-view-documents.component').then(
      (m) => m.JobHistoryViewDocumentsComponent,
    ),
  ),
  ...below('/:jobHistoryGuid/FormTemplates', () =>
    import('@/job/JobHistory/components/job-history-view/job-history-view-form-templates.component').then(
      (m) => m.JobHistoryViewFormTemplatesComponent,
    ),
  ),
];
