/*
 * Adds two optional settings to jobGroup, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51514_1575454505983 implements MigrationInterface {
  readonly name = 'UpgradeVersion51514_1575454505983';
  /**
   * Both default to NULL, so an unset gracePeriod can be told from a period of 0.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.14'),
    addColumns('jobGroup', {
      requireRemark: 'bit DEFAULT NULL',
      gracePeriod: 'int DEFAULT NULL',
    }),
    log('END UPGRADE 5.15.14'),
  );
  readonly down = noWayBack;
}
