/*
 * Adds one nullable text column to component, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51519KLV130851586849652276 implements MigrationInterface {
  readonly name = 'UpgradeVersion51519KLV130851586849652276';
  /**
   * Components stored earlier have a NULL qrCode, so a lookup by code cannot match them until it
   * is filled.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.19 KLV-13085'),
    addColumns('component', { qrCode: 'varchar(255) DEFAULT NULL' }),
    log('END UPGRADE 5.15.19 KLV-13085'),
  );
  readonly down = noWayBack;
}
