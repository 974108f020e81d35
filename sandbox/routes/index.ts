import type { Route } from '../router.ts';
import { documentRoutes } from './documents.ts';
import { formRoutes } from './forms.ts';
import { installationRecordRoutes } from './installation-record.ts';
import { jobRoutes } from './jobs.ts';
import { logInRoutes } from './log-in.ts';
import { masterDataRoutes } from './master-data.ts';
import { optionRoutes } from './options.ts';
import { readingRoutes } from './readings.ts';
import { stockRoutes } from './stock.ts';
import { userAndUnitRoutes } from './users-and-units.ts';

/** The first that matches answers: fixed paths stand before those with a number in their place. */
export const routes: Route[] = [
  ...logInRoutes,
  ...installationRecordRoutes,
  ...userAndUnitRoutes,
  ...optionRoutes,
  ...jobRoutes,
  ...masterDataRoutes,
  ...readingRoutes,
  ...stockRoutes,
  ...formRoutes,
  ...documentRoutes,
];
