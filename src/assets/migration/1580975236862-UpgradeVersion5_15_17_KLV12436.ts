/*
 * Adds a latitude and longitude pair to both job and component, with the job's columns prefixed by
 * component.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51517KLV124361580975236862 implements MigrationInterface {
  readonly name = 'UpgradeVersion51517KLV124361580975236862';
  /**
   * All four default to 0, so a position never set reads as 0, 0 rather than NULL.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.17 KLV-12436'),
    addColumns('job', {
      componentGPSLatitude: 'decimal(38) DEFAULT 0',
      componentGPSLongitude: 'decimal(38) DEFAULT 0',
    }),
    addColumns('component', {
      gpsLatitude: 'decimal(38) DEFAULT 0',
      gpsLongitude: 'decimal(38) DEFAULT 0',
    }),
    log('END UPGRADE 5.15.17 KLV-12436'),
  );
  readonly down = noWayBack;
}
