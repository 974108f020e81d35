/*
 * Adds one boolean setting to options, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51516KLV12572_1578054531905 implements MigrationInterface {
  readonly name = 'UpgradeVersion51516KLV12572_1578054531905';
  /**
   * The default is NULL rather than false, so readers meet a third state until a value is stored.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.16 KLV-12572'),
    addColumns('options', { jobCopyTextToRemarkOnHistory: 'boolean DEFAULT NULL' }),
    log('END UPGRADE 5.15.16 KLV-12572'),
  );
  readonly down = noWayBack;
}
