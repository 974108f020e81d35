import { NEW_JOB_PATH } from '@/job/Job/model/new-job-path';
import type { Screen } from './pane-routes';

/** These screens show a stored job, or the one that is being made. */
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
  ...onJob('JobHistoryPictures', () =>
    import('@/job/JobHistory/components/job-history-picture/job-history-picture.component').then(
      (m) => m.JobHistorypictureComponent,
    ),
  ),
  ...onJob('Resources', () =>
    import('@/job/Job/components/job-resources/job-resources.component').then(
      (m) => m.JobResourcesComponent,
    ),
  ),
  ...onJob('JobGroups', () =>
    import('@/job/Job/components/job-jobgroups/job-jobgroups.component').then(
      (m) => m.JobJobGroupsComponent,
    ),
  ),
  ...onJob('Coordinates', () =>
    import('@/job/Job/components/job-coordinates/job-coordinates.component').then(
      (m) => m.JobCoordinatesComponent,
    ),
  ),
];
