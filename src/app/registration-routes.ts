import { NEW_JOB_PATH } from '@/job/Job/model/new-job-path';
import type { Screen } from './pane-routes';

/** Work is registered in the same way on a stored job and on the one that is being made. */
const onJob = (path: string, load: Screen['load']): Screen[] =>
  [NEW_JOB_PATH, 'JobList/:jobListGuid/Job/:jobGuid'].map((job) => ({
    path: `${job}/${path}`,
    load,
    guarded: 'always',
  }));

export const registrationScreens: readonly Screen[] = [
  ...onJob('JobHistoryResources', () =>
    import('@/job/JobHistory/components/job-history-resources/job-history-resources.component').then(
      (m) => m.JobHistoryResourcesComponent,
    ),
  ),
  ...onJob('JobHistoryRemarks', () =>
    import('@/job/JobHistory/components/job-history-remarks/job-history-remarks.component').then(
      (m) => m.JobHistoryRemarksComponent,
    ),
  ),
  ...onJob('JobHistoryItemUsage', () =>
    import('@/job/JobHistory/components/job-history-item-usage/job-history-item-usage.component').then(
      (m) => m.JobHistoryItemUsageComponent,
    ),
  ),
  ...onJob('JobHistoryItemUsage/searchItems', () =>
    import('@/job/JobHistory/components/job-history-item-search/job-history-item-search.component').then(
      (m) => m.JobHistoryItemSearchComponent,
    ),
  ),
];
