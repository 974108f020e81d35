/*
 * Adds a display option to options and three nullable columns to item, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51521KLV142171597049144919 implements MigrationInterface {
  readonly name = 'UpgradeVersion51521KLV142171597049144919';
  /**
   * The option starts at 0, so it is off until set, whereas a NULL quantity on item differs from a
   * quantity of 0.
   */
  readonly up = upgrade(
    log('Start UPGRADE 5.15.24 KLV-14217'),
    addColumns('options', { sparePartTextOnStockAdjustments: 'bit DEFAULT 0' }),
    addColumns('item', {
      expectedQuantity: 'decimal(38) DEFAULT NULL',
      componentItem: 'decimal(38) DEFAULT NULL',
      componentQuantity: 'decimal(38) DEFAULT NULL',
    }),
    log('END UPGRADE 5.15.24 KLV-14217'),
  );
  readonly down = noWayBack;
}
