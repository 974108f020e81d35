/*
 * Logs a start and an end without changing the schema.
 */
import type { MigrationInterface } from 'typeorm';
import { log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51520KLV133411589450472890 implements MigrationInterface {
  /**
   * The timestamp, not the version, sets its place in TypeORM's order.
   */
  readonly name = 'UpgradeVersion51520KLV133411589450472890';
  readonly up = upgrade(
    log('START UPGRADE 5.15.20 KLV-13341'),
    log('END UPGRADE 5.15.20 KLV-13341'),
  );
  readonly down = noWayBack;
}
