/*
 * Adds the same two nullable text columns to component and job, between two log steps.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion5158_1561534749041 implements MigrationInterface {
  /**
   * TypeORM reads the last 13 characters as the timestamp, here 1561534749041, and records the
   * name once run, so a rename would make it pending again.
   */
  readonly name = 'UpgradeVersion5158_1561534749041';
  readonly up = upgrade(
    log('START UPGRADE 5.15.8'),
    addColumns('component', {
      componentNoStructure: 'varchar(255) DEFAULT NULL',
      componentNameStructure: 'varchar(255) DEFAULT NULL',
    }),
    addColumns('job', {
      componentNoStructure: 'varchar(255) DEFAULT NULL',
      componentNameStructure: 'varchar(255) DEFAULT NULL',
    }),
    log('END UPGRADE 5.15.8'),
  );
  readonly down = noWayBack;
}
