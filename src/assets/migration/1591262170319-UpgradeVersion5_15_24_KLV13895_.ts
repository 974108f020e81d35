/*
 * Creates stockMovement, which records an item guid, a quantity, and the origin and destination of
 * the move.
 */
import type { MigrationInterface } from 'typeorm';
import { createTable, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51521KLV13895_1591262170319 implements MigrationInterface {
  readonly name = 'UpgradeVersion51521KLV13895_1591262170319';
  /**
   * The origin has a warehouse, an item location and a unit, while the destination has only a
   * warehouse and a unit, so a target location cannot be stored here.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.24 KLV-13895'),
    createTable('stockMovement', {
      guid: 'varchar PRIMARY KEY NOT NULL',
      unitGuid: 'varchar NULL',
      deleted: 'boolean NULL',
      baseUnitGuid: 'boolean NULL',
      modified: 'datetime NULL',
      retrieved: 'datetime NULL',
      itemGuid: 'varchar NULL',
      originWarehouseGuid: 'varchar NULL',
      originItemLocationGuid: 'varchar NULL',
      originUnitGuid: 'varchar NULL',
      destinationWarehouseGuid: 'varchar NULL',
      destinationUnitGuid: 'varchar DEFAULT NULL',
      stockQuantity: 'number DEFAULT NULL',
    }),
    log('END UPGRADE 5.15.24 KLV-13895'),
  );
  readonly down = noWayBack;
}
