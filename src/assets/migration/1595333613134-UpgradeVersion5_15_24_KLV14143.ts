/*
 * Adds a latitude and longitude pair to job itself, apart from the component position it already
 * carries.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51522KLV141431595333613134 implements MigrationInterface {
  readonly name = 'UpgradeVersion51522KLV141431595333613134';
  /**
   * Both default to 0, so an unset position looks like the point 0, 0.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.24 KLV-14143'),
    addColumns('job', {
      gpsLatitude: 'decimal(38) DEFAULT 0',
      gpsLongitude: 'decimal(38) DEFAULT 0',
    }),
    log('END UPGRADE 5.15.24 KLV-14143'),
  );
  readonly down = noWayBack;
}
