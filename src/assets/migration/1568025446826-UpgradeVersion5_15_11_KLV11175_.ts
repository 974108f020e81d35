/*
 * Creates measurement and its measurementHistory, where each history row points to its measurement
 * through measurementGuid. No foreign key is declared, so matching guids are up to the code that
 * writes the rows.
 */
import type { MigrationInterface } from 'typeorm';
import {
  baseColumns,
  createTable,
  log,
  noWayBack,
  upgrade,
} from '@/tools/database/migration-steps';

export class UpgradeVersion51511KLV11175_1568025446826 implements MigrationInterface {
  readonly name = 'UpgradeVersion51511KLV11175_1568025446826';
  /**
   * The latest reading and its date are text in measurement, while the history declares value as
   * double and valueDate as datetime, so code that copies between the two has to mind the types.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.11 KLV-11175'),
    createTable('measurement', {
      ...baseColumns,
      measurementNo: 'varchar NOT NULL',
      name: 'varchar NULL',
      description: 'varchar NULL',
      remarks: 'varchar NULL',
      unitOfMeasurement: 'varchar NULL',
      latestReading: 'varchar NULL',
      latestReadingDate: 'varchar NULL',
      latestReadingPeriod: 'varchar NULL',
      latestReadingRemark: 'varchar NULL',
      measurementTypeFormat: 'varchar NULL',
      measurementTypeReadingPeriodMandatory: 'boolean NULL',
    }),
    createTable('measurementHistory', {
      ...baseColumns,
      measurementGuid: 'varchar NOT NULL',
      remark: 'varchar NULL',
      value: 'double NULL',
      valueDate: 'datetime NULL',
      createdOnClient: 'boolean NULL',
      createTimeStamp: 'datetime NULL',
      readingPeriod: 'varchar NULL',
    }),
    log('END UPGRADE 5.15.11 KLV-11175'),
  );
  readonly down = noWayBack;
}
