/*
 * Adds the flags expectedItem and componentItem to jobItem and item, then creates the jobTemplate
 * table.
 */
import type { MigrationInterface } from 'typeorm';
import {
  addColumns,
  baseColumns,
  createTable,
  log,
  noWayBack,
  upgrade,
} from '@/tools/database/migration-steps';

export class UpgradeVersion51519KLV126821584698059992 implements MigrationInterface {
  readonly name = 'UpgradeVersion51519KLV126821584698059992';
  /**
   * On jobItem the flags default to false, but on item they have no default and start as NULL, so
   * a test for equality with false finds unset rows only in jobItem.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.19 KLV-12682'),
    addColumns('jobItem', {
      expectedItem: 'boolean DEFAULT false',
      componentItem: 'boolean DEFAULT false',
    }),
    addColumns('item', {
      expectedItem: 'boolean',
      componentItem: 'boolean',
    }),
    createTable(
      'jobTemplate',
      {
        ...baseColumns,
        templateNo: 'varchar NOT NULL',
        templateName: 'varchar NULL',
        jobName: 'varchar NULL',
        jobText: 'varchar NULL',
        componentTypeNos: 'varchar NULL',
      },
      'silently',
    ),
    log('END UPGRADE 5.15.19 KLV-12682'),
  );
  readonly down = noWayBack;
}
