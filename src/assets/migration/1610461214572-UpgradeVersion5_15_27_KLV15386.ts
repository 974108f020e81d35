/*
 * Extends jobJobGroup with two flags and a grace period, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51527KLV153861610461214572 implements MigrationInterface {
  readonly name = 'UpgradeVersion51527KLV153861610461214572';
  /**
   * The flags default to 0, but gracePeriod defaults to NULL, which keeps "not set" apart from a
   * period of 0.
   */
  readonly up = upgrade(
    log('Start UPGRADE 5.15.27 KLV-15386'),
    addColumns('jobJobGroup', {
      itemUsageMandatoryOnJobHistory: 'bit DEFAULT 0',
      requireRemark: 'bit DEFAULT 0',
      gracePeriod: 'int DEFAULT NULL',
    }),
    log('End UPGRADE 5.15.27 KLV-15386'),
  );
  readonly down = noWayBack;
}
