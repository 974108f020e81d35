/*
 * Adds two tracking flags to item, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51521KLV13898_1591104476373 implements MigrationInterface {
  readonly name = 'UpgradeVersion51521KLV13898_1591104476373';
  /**
   * Both default to 0, so an item counts as untracked and without expiry tracking until a value is
   * stored.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.21 KLV-13898'),
    addColumns('item', {
      trackExpiry: 'bit DEFAULT 0',
      trackedItem: 'bit DEFAULT 0',
    }),
    log('END UPGRADE 5.15.21 KLV-13898'),
  );
  readonly down = noWayBack;
}
