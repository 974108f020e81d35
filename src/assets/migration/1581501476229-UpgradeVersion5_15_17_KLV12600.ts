/*
 * Adds one nullable column to job, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51517KLV126001581501476229 implements MigrationInterface {
  readonly name = 'UpgradeVersion51517KLV126001581501476229';
  /**
   * componentBarricaded is declared as a number, not a boolean, and is NULL until a value is
   * stored.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.17 KLV-12600'),
    addColumns('job', { componentBarricaded: 'number DEFAULT NULL' }),
    log('END UPGRADE 5.15.17 KLV-12600'),
  );
  readonly down = noWayBack;
}
