/*
 * Creates jobItem, which ties an item to a job with a quantity and a place of storage, between two
 * log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { createTable, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51510_1565609998375 implements MigrationInterface {
  readonly name = 'UpgradeVersion51510_1565609998375';
  /**
   * An insert must supply unitGuid, jobGuid and itemGuid along with the key, while warehouse,
   * quantity and location may stay NULL.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.10'),
    createTable('jobItem', {
      guid: 'varchar PRIMARY KEY NOT NULL',
      unitGuid: 'varchar NOT NULL',
      baseUnitGuid: 'varchar NULL',
      deleted: 'boolean NULL',
      modified: 'date NULL',
      retrieved: 'date NULL',
      jobGuid: 'varchar NOT NULL',
      itemGuid: 'varchar NOT NULL',
      warehouseGuid: 'varchar NULL',
      quantity: 'number NULL',
      sparePartStock: 'number NULL',
      locationNo: 'varchar NULL',
      locationName: 'varchar NULL',
    }),
    log('END UPGRADE 5.15.10'),
  );
  readonly down = noWayBack;
}
