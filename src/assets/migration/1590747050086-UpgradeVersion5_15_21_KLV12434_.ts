/*
 * Adds two nullable dates to jobHistory, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51521KLV12434_1590747050086 implements MigrationInterface {
  readonly name = 'UpgradeVersion51521KLV12434_1590747050086';
  /**
   * History rows written before the upgrade have NULL in both, so sorting or filtering by these
   * dates must allow for it.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.21 KLV-12434'),
    addColumns('jobHistory', {
      activatedDate: 'date DEFAULT NULL',
      finalizedDate: 'date DEFAULT NULL',
    }),
    log('END UPGRADE 5.15.21 KLV-12434'),
  );
  readonly down = noWayBack;
}
