/*
 * Creates stockAdjustment, which describes a change in stock by item, warehouse and location
 * numbers rather than by their guids.
 */
import type { MigrationInterface } from 'typeorm';
import { createTable, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51521KLV138941591166553573 implements MigrationInterface {
  readonly name = 'UpgradeVersion51521KLV138941591166553573';
  /**
   * Apart from the key, every column accepts NULL. Leaving out price gives 0 and leaving out
   * fromKolvaneApp gives 1, so rows from another source must set that flag explicitly.
   */
  readonly up = upgrade(
    createTable('stockAdjustment', {
      guid: 'varchar PRIMARY KEY NOT NULL',
      unitGuid: 'varchar NULL',
      deleted: 'boolean NULL',
      baseUnitGuid: 'boolean NULL',
      modified: 'datetime NULL',
      retrieved: 'datetime NULL',
      warehouseNo: 'varchar(255) NULL',
      warehouseName: 'varchar(255) NULL',
      itemLocationNo: 'varchar(255) NULL',
      itemLocationName: 'varchar(255) NULL',
      quantity: 'number DEFAULT NULL',
      price: 'number NULL DEFAULT 0',
      stockAdjustmentType: 'varchar(255) NULL',
      fromKolvaneApp: 'boolean NULL DEFAULT 1',
      description: 'varchar(255) NULL',
      itemNo: 'varchar(255) NULL',
    }),
  );
  readonly down = noWayBack;
}
