/*
 * Creates showJobsOnMapTemplate, a table whose one column of content is the text in template,
 * beside the key and bookkeeping columns.
 */
import type { MigrationInterface } from 'typeorm';
import { createTable, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51524KLV144521600080442226 implements MigrationInterface {
  readonly name = 'UpgradeVersion51524KLV144521600080442226';
  /**
   * template is NOT NULL, so a row cannot be stored without it, though an empty text would pass.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.24 KLV-14452'),
    createTable('showJobsOnMapTemplate', {
      guid: 'varchar PRIMARY KEY NOT NULL',
      unitGuid: 'varchar NULL',
      deleted: 'boolean NULL',
      baseUnitGuid: 'boolean NULL',
      template: 'varchar NOT NULL',
      modified: 'datetime NULL',
      retrieved: 'datetime NULL',
    }),
    log('END UPGRADE 5.15.24 KLV-14452'),
  );
  readonly down = noWayBack;
}
