/*
 * Adds three columns to job that describe its place in a sequence of jobs.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51517KLV103341580895545874 implements MigrationInterface {
  readonly name = 'UpgradeVersion51517KLV103341580895545874';
  /**
   * Both flags default to false, while jobSequenceNextJobGuid has no default and is therefore NULL
   * until set.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.17 KLV-10334'),
    addColumns('job', {
      jobSequenceIsNextJob: 'boolean DEFAULT false',
      isPartOfJobSequence: 'boolean DEFAULT false',
      jobSequenceNextJobGuid: 'varchar(255)',
    }),
    log('END UPGRADE 5.15.17 KLV-10334'),
  );
  readonly down = noWayBack;
}
