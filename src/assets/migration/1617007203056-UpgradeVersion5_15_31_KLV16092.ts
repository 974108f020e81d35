import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51531KLV160921617007203056 implements MigrationInterface {
  readonly name = 'UpgradeVersion51531KLV160921617007203056';
  readonly up = upgrade(
    log('Start UPGRADE 5.15.31 KLV-16092'),
    addColumns('changeLog', { hasSyncErrors: 'bit null' }),
    log('END UPGRADE 5.15.31 KLV-16092'),
  );
  readonly down = noWayBack;
}
