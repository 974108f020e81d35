/*
 * Gives five tables, all but component dealing with pictures, documents or signatures, the same
 * nullable documentGroupNo column.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51511KLV11738_1568276655129 implements MigrationInterface {
  readonly name = 'UpgradeVersion51511KLV11738_1568276655129';
  /**
   * With NULL as the default, rows stored before the upgrade carry no group number, and readers
   * must cope with that.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.11 KLV-11738'),
    addColumns('component', { documentGroupNo: 'varchar(255) DEFAULT NULL' }),
    addColumns('jobHistoryPicture', { documentGroupNo: 'varchar(255) DEFAULT NULL' }),
    addColumns('jobDocumentLink', { documentGroupNo: 'varchar(255) DEFAULT NULL' }),
    addColumns('kolvaneFormSignature', { documentGroupNo: 'varchar(255) DEFAULT NULL' }),
    addColumns('jobProcedureDocumentLink', { documentGroupNo: 'varchar(255) DEFAULT NULL' }),
    log('END UPGRADE 5.15.11 KLV-11738'),
  );
  readonly down = noWayBack;
}
