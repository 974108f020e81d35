import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51538KLV170501631535152830 implements MigrationInterface {
  readonly name = 'UpgradeVersion51538KLV170501631535152830';
  readonly up = upgrade(
    log('Start UPGRADE 5.15.38 KLV-17050'),
    addColumns('options', { warnOnMissingResource: 'bit DEFAULT 0' }),
    log('END UPGRADE 5.15.38 KLV-17050'),
  );
  readonly down = noWayBack;
}
