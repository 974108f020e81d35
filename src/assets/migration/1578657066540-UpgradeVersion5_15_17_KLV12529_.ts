/*
 * Logs a start and an end without changing the schema.
 */
import type { MigrationInterface } from 'typeorm';
import { log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51517KLV12529_1578657066540 implements MigrationInterface {
  /**
   * TypeORM still records this name as run.
   */
  readonly name = 'UpgradeVersion51517KLV12529_1578657066540';
  readonly up = upgrade(
    log('START UPGRADE 5.15.17 KLV-12529'),
    log('END UPGRADE 5.15.17 KLV-12529'),
  );
  readonly down = noWayBack;
}
