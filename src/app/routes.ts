import type { Routes } from '@angular/router';
import { paneAddress, PLACEHOLDER_PATH } from '@/tools/pane-address';
import { formScreens } from './form-routes';
import { jobHistoryViewScreens } from './job-history-view-routes';
import { jobPartScreens } from './job-part-routes';
import { componentScreens } from './component-routes';
import { newJobScreens } from './new-job-routes';
import { readingScreens } from './reading-routes';
import { registrationScreens } from './registration-routes';
import { stockScreens } from './stock-routes';
import { detailRoutes, listRoutes, type Screen } from './pane-routes';

const placeholder = () =>
  import('@/shared/pages/placeholder/placeholder.page').then((m) => m.PlaceholderPage);
const jobListOverview = () =>
  import('@/job/Job/components/job-list-overview/job-list-overview.component').then(
    (m) => m.JobListOverviewComponent,
  );

/**
 * Every screen of the app, one line each. The first path that matches wins, so a fixed path stands
 * before one with a parameter in the same place (`JobLists/create` before `JobLists/:jobListGuid`).
 * The journeys through every screen read them here.
 */
export const screens: readonly Screen[] = [
  { path: PLACEHOLDER_PATH, load: placeholder },
  // The detail pane of an address that does not name it, and beside the job lists.
  { path: '', load: placeholder, only: 'detail' },
  { path: 'JobLists', load: placeholder, only: 'detail' },

  ...newJobScreens,
  { path: 'JobLists', load: jobListOverview, only: 'list' },
  { path: 'JobLists/:jobListGuid', load: jobListOverview, only: 'list' },
  {
    path: 'JobList/:jobListGuid',
    load: () =>
      import('@/job/Job/components/job-list/job-list.component').then((m) => m.JobListComponent),
    only: 'list',
  },
  {
    path: 'JobList/:jobListGuid/Job/:jobGuid',
    load: () => import('@/job/Job/components/job/job.component').then((m) => m.JobComponent),
  },
  ...jobPartScreens,
  ...registrationScreens,
  ...jobHistoryViewScreens,
  ...componentScreens,
  ...readingScreens,
  ...formScreens,
  ...stockScreens,

  {
    path: 'Settings',
    load: () => import('@/shared/pages/settings/settings.page').then((m) => m.SettingsPage),
    only: 'list',
  },
  {
    path: 'ChangesPage',
    load: () => import('@/shared/pages/changes/changes.page').then((m) => m.ChangesPage),
  },
  {
    path: 'DatabaseSettingsPage',
    load: () =>
      import('@/shared/pages/database-settings/database-settings.page').then(
        (m) => m.DatabaseSettingsPage,
      ),
  },
  {
    path: 'UnitSelectionPage',
    load: () =>
      import('@/shared/pages/unit-selection/unit-selection.page').then((m) => m.UnitSelectionPage),
  },
  {
    path: 'AboutPage',
    load: () => import('@/shared/pages/about/about.page').then((m) => m.AboutPage),
  },
  {
    path: 'dump',
    load: () => import('@/shared/pages/developer/dump.page').then((m) => m.DumpPage),
  },
  {
    path: 'SwitchUserPage',
    load: () => import('@/shared/pages/switch-user/switch-user.page').then((m) => m.SwitchUserPage),
  },
];

/** Tablets and desktop browsers open details in the detail pane ... */
const tabletRoutes = detailRoutes(screens);

/** ... phones open them in the list pane, where the lists stand on every device. */
const phoneRoutes = listRoutes(screens);

const start = paneAddress(PLACEHOLDER_PATH, 'JobLists');

export const routes: Routes = [
  { path: '', pathMatch: 'full', redirectTo: start },
  ...tabletRoutes,
  ...phoneRoutes,
  // An address from another version of the app must not leave the screen empty.
  { path: '**', redirectTo: start },
  { path: '**', outlet: 'main', redirectTo: start },
  { path: '**', outlet: 'sidemenu', redirectTo: start },
];
