/*
 * Creates two tables for expected faults: one holding the faults themselves and one holding those
 * attached to a job through jobGuid.
 */
import type { MigrationInterface } from 'typeorm';
import {
  baseColumns,
  createTable,
  log,
  noWayBack,
  upgrade,
} from '@/tools/database/migration-steps';

export class UpgradeVersion51511KLV11447_1567765622687 implements MigrationInterface {
  readonly name = 'UpgradeVersion51511KLV11447_1567765622687';
  /**
   * The fault number is required in expectedFault but may be NULL in jobExpectedFault, so a join
   * on it can miss rows.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.11 KLV-11447'),
    createTable(
      'jobExpectedFault',
      {
        ...baseColumns,
        jobGuid: 'varchar NOT NULL',
        expectedFaultNo: 'varchar NULL',
        name: 'varchar NULL',
      },
      'silently',
    ),
    createTable(
      'expectedFault',
      {
        ...baseColumns,
        expectedFaultNo: 'varchar NOT NULL',
        name: 'varchar NULL',
      },
      'silently',
    ),
    log('END UPGRADE 5.15.11 KLV-11447'),
  );
  readonly down = noWayBack;
}
