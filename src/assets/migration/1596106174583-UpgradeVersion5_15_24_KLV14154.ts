/*
 * Logs a start and an end without changing the schema.
 */
import type { MigrationInterface } from 'typeorm';
import { log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51522KLV141541596106174583 implements MigrationInterface {
  /**
   * Keep the name unchanged, as TypeORM matches finished migrations by it.
   */
  readonly name = 'UpgradeVersion51522KLV141541596106174583';
  readonly up = upgrade(
    log('START UPGRADE 5.15.24 KLV-14154'),
    log('END UPGRADE 5.15.24 KLV-14154'),
  );
  readonly down = noWayBack;
}
