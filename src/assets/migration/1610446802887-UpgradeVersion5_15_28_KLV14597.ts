/*
 * Adds default image settings to options and creates optionsImageSetting, which holds settings per
 * image area and points back through optionsGuid.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, createTable, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51528KLV145971610446802887 implements MigrationInterface {
  readonly name = 'UpgradeVersion51528KLV145971610446802887';
  /**
   * Quality defaults to 80 in both tables. The dimension is a number in options but text in the
   * new table, where the single quotes inside the string are needed to make DimensionOriginal an
   * SQL literal.
   */
  readonly up = upgrade(
    log('Start UPGRADE 5.15.29 KLV-14597'),
    addColumns('options', {
      defaultImageDimension: 'number DEFAULT 0',
      defaultImageQuality: 'number DEFAULT 80',
    }),
    createTable('optionsImageSetting', {
      guid: 'varchar PRIMARY KEY NOT NULL',
      unitGuid: 'varchar NULL',
      deleted: 'boolean NULL',
      baseUnitGuid: 'varchar NULL',
      modified: 'datetime NULL',
      retrieved: 'datetime NULL',
      imageArea: 'number NULL',
      imageDimension: "varchar(255) NULL DEFAULT 'DimensionOriginal'",
      imageQuality: 'number DEFAULT 80',
      optionsGuid: 'varchar(255) NULL',
    }),
    log('END UPGRADE 5.15.29 KLV-14597'),
  );
  readonly down = noWayBack;
}
