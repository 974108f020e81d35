import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51529KLV15621_1612936023909 implements MigrationInterface {
  readonly name = 'UpgradeVersion51529KLV15621_1612936023909';
  readonly up = upgrade(
    log('Start UPGRADE 5.15.29 KLV-15621'),
    addColumns('component', { latestHistoryGuid: 'varchar null' }),
    log('END UPGRADE 5.15.29 KLV-15621'),
  );
  readonly down = noWayBack;
}
