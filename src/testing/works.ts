import type { Installation } from '../../sandbox/installation.ts';
import { JOB_TABLES, correctWork, describeJobs, prepareOffice, workOffline } from './test-engineer';
import { forms } from './works/forms';
import { newJobs } from './works/new-jobs';
import { readings } from './works/readings';
import { stock } from './works/stock';

/**
 * What an engineer does in one area of the app on a day without a network. The proofs of interrupted runs
 * (cuts.spec.ts) and of refused requests (refusals.spec.ts) play all of it.
 */
export interface Work {
  /** What the office has before the engineer's first run. */
  prepareOffice?(state: Installation): void;
  /** The day's work, done through the services behind the screens. */
  doOffline(state: Installation): Promise<void>;
  /** What is changed after the first run, whether that has ended well or not. */
  correct?(state: Installation): Promise<void>;
  /** What the office has of it afterwards, one text each, without guids that are given by chance. */
  describeOffice(state: Installation): string[];
  /** What the engineer has of it on the device afterwards: the columns to compare, by table. */
  tables: Record<string, string>;
}

/** Each area adds its own. */
export const works: Work[] = [
  {
    prepareOffice,
    doOffline: workOffline,
    correct: correctWork,
    describeOffice: describeJobs,
    tables: JOB_TABLES,
  },
  newJobs,
  forms,
  readings,
  stock,
];
