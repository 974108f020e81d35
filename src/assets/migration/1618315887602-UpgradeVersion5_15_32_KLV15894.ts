import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51532KLV158941618315887602 implements MigrationInterface {
  readonly name = 'UpgradeVersion51532KLV158941618315887602';
  readonly up = upgrade(
    log('Start UPGRADE 5.15.32 KLV-15894'),
    addColumns('counter', {
      latestReadingFromAPI: 'double NULL',
      latestReadingDateFromAPI: 'datetime NULL',
      latestReadingRemarkFromAPI: 'varchar NULL',
    }),
    log('END UPGRADE 5.15.32 KLV-15894'),
  );
  readonly down = noWayBack;
}
