/*
 * Adds one nullable text column to item, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51528KLV155451611045781051 implements MigrationInterface {
  readonly name = 'UpgradeVersion51528KLV155451611045781051';
  /**
   * No unique constraint is declared, so two items may hold the same qrCode and a lookup can
   * return several.
   */
  readonly up = upgrade(
    log('Start UPGRADE 5.15.28 KLV-15545'),
    addColumns('item', { qrCode: 'varchar null' }),
    log('END UPGRADE 5.15.28 KLV-15545'),
  );
  readonly down = noWayBack;
}
