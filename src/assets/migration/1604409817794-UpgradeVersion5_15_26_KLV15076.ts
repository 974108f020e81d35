/*
 * Adds the same flag to jobJobGroup and jobGroup, then ends with the fetchEverythingAnew step.
 */
import type { MigrationInterface } from 'typeorm';
import {
  addColumns,
  fetchEverythingAnew,
  log,
  noWayBack,
  upgrade,
} from '@/tools/database/migration-steps';

export class UpgradeVersion51526KLV150761604409817794 implements MigrationInterface {
  readonly name = 'UpgradeVersion51526KLV150761604409817794';
  /**
   * fetchEverythingAnew is passed as a step, not called here, and is listed after both addColumns
   * steps so that the new columns come first.
   */
  readonly up = upgrade(
    log('Start UPGRADE 5.15.26 KLV-15076'),
    addColumns('jobJobGroup', { itemUsageMandatoryOnJobHistory: 'bit DEFAULT 0' }),
    addColumns('jobGroup', { itemUsageMandatoryOnJobHistory: 'bit DEFAULT 0' }),
    log('END UPGRADE 5.15.26 KLV-15076'),
    fetchEverythingAnew,
  );
  readonly down = noWayBack;
}
