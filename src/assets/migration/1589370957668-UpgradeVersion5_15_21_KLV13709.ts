/*
 * Creates itemLocation, whose rows can form a tree through parentLocationGuid, and extends
 * itemWarehouse, item and the new table.
 */
import type { MigrationInterface } from 'typeorm';
import {
  addColumns,
  baseColumns,
  createTable,
  log,
  noWayBack,
  upgrade,
} from '@/tools/database/migration-steps';

export class UpgradeVersion51521KLV137091589370957668 implements MigrationInterface {
  readonly name = 'UpgradeVersion51521KLV137091589370957668';
  /**
   * createTable for itemLocation must stay ahead of the step that adds favorite, since a column
   * can only be added to an existing table. A location with a NULL parentLocationGuid has no
   * parent.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.21 KLV-13709'),
    createTable('itemLocation', {
      ...baseColumns,
      itemLocationNo: 'varchar NOT NULL',
      name: 'varchar NULL',
      parentLocationGuid: 'varchar NULL',
      parentLocationNo: 'varchar NULL',
      parentLocationName: 'varchar NULL',
      warehouseGuid: 'varchar NULL',
      warehouseNo: 'varchar NULL',
      warehouseName: 'varchar NULL',
    }),
    addColumns('itemWarehouse', { stock: 'number DEFAULT NULL' }),
    addColumns('item', { standardSupplierItemNo: 'number DEFAULT NULL' }),
    addColumns('itemLocation', { favorite: 'boolean DEFAULT false' }),
    log('END UPGRADE 5.15.21 KLV-13709'),
  );
  readonly down = noWayBack;
}
