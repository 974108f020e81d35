/*
 * Tells a client the version and feature settings of the installation and the app version that it
 * requires. The settings are read at each request, so a change shows in the next answer.
 */
import type { Route } from '../router.ts';

export const installationRecordRoutes: Route[] = [
  {
    // Asked before any log-in, to find out whether the API lies under "/api".
    method: 'GET',
    path: 'License',
    anonymous: true,
    handle: ({ installation: { settings } }) => ({
      kolvaneVersion: settings.version,
      fleetManagement: settings.fleetManagement,
      fleetManagementRole: settings.fleetManagementRole,
      sparePartLocation: settings.sparePartLocation,
      pelmoraForms: settings.pelmoraForms,
    }),
  },
  {
    method: 'GET',
    path: 'License/RequiredAppVersion/:appType',
    since: '5.15.27',
    handle: ({ installation: { settings } }) => ({ versionNo: settings.requiredAppVersion }),
  },
];
