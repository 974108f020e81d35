/*
 * Adds five nullable columns to job: sine and cosine values for latitude and longitude, and a
 * distance.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51522KLV141461596711567958 implements MigrationInterface {
  readonly name = 'UpgradeVersion51522KLV141461596711567958';
  /**
   * NULL marks a value not yet stored. A default of 0 would not, since 0 is a valid sine, as for
   * latitude 0.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.24 KLV-14146'),
    addColumns('job', {
      gpsLatitudeSIN: 'decimal(38) DEFAULT NULL',
      gpsLatitudeCOS: 'decimal(38) DEFAULT NULL',
      gpsLongitudeSIN: 'decimal(38) DEFAULT NULL',
      gpsLongitudeCOS: 'decimal(38) DEFAULT NULL',
      pointDistance: 'decimal(38) DEFAULT NULL',
    }),
    log('END UPGRADE 5.15.24 KLV-14146'),
  );
  readonly down = noWayBack;
}
