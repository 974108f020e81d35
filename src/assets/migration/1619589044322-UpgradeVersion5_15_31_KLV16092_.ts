import type { MigrationInterface } from 'typeorm';
import { createTable, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51531KLV16092_1619589044322 implements MigrationInterface {
  readonly name = 'UpgradeVersion51531KLV16092_1619589044322';
  readonly up = upgrade(
    createTable('changeRequestObject', {
      guid: 'varchar PRIMARY KEY NOT NULL',
      unitGuid: 'varchar NULL',
      deleted: 'boolean NULL',
      baseUnitGuid: 'varchar NULL',
      modified: 'datetime NULL',
      retrieved: 'datetime NULL',
      objectGuid: 'varchar(255) NULL',
    }),
  );
  readonly down = noWayBack;
}
