import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51534KLV155351626263782507 implements MigrationInterface {
  readonly name = 'UpgradeVersion51534KLV155351626263782507';
  readonly up = upgrade(
    log('Start UPGRADE 5.15.34 KLV-15535'),
    addColumns('kolvaneFormSignature', { fileName: 'varchar(225) NULL' }),
    addColumns('JobDocumentLink', { fileName: 'varchar(225) NULL' }),
    addColumns('jobProcedureDocumentLink', { fileName: 'varchar(225) NULL' }),
    addColumns('jobHistoryPicture', { fileName: 'varchar(225) NULL' }),
    log('END UPGRADE 5.15.34 KLV-15535'),
  );
  readonly down = noWayBack;
}
