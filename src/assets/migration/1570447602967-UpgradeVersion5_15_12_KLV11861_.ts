/*
 * Creates three tables that build on one another: counter points to counterType through
 * counterTypeGuid, and counterHistory points to counter through counterGuid. These are plain
 * columns without foreign keys, so the database does not stop orphaned rows.
 */
import type { MigrationInterface } from 'typeorm';
import {
  baseColumns,
  createTable,
  log,
  noWayBack,
  upgrade,
} from '@/tools/database/migration-steps';

export class UpgradeVersion51512KLV11861_1570447602967 implements MigrationInterface {
  readonly name = 'UpgradeVersion51512KLV11861_1570447602967';
  /**
   * The brackets in '[order]' quote a reserved SQL word, and without them the column definition
   * would not parse. A counter may lack a type, but a history row must have both counterGuid and
   * counterNo.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.12 KLV-11861'),
    createTable('counterType', {
      ...baseColumns,
      counterTypeNo: 'varchar NOT NULL',
      name: 'varchar NULL',
      measuringUnit: 'varchar NULL',
      maxEventsPerDay: 'double NULL',
      percentageAcceptableDeviation: 'double NULL',
      trendDays: 'double NULL',
    }),
    createTable('counter', {
      ...baseColumns,
      counterTypeGuid: 'varchar NULL',
      counterNo: 'varchar NOT NULL',
      name: 'varchar NULL',
      '[order]': 'int NULL',
      maxValue: 'double NULL',
      latestReading: 'double NULL',
      latestReadingDate: 'datetime NULL',
      latestReadingRemark: 'varchar NULL',
      averageChangePerDay: 'double NULL',
    }),
    createTable('counterHistory', {
      ...baseColumns,
      idSeq: 'int null',
      counterGuid: 'varchar NOT NULL',
      counterNo: 'varchar NOT NULL',
      remark: 'varchar NULL',
      value: 'double NULL',
      valueDate: 'datetime NULL',
      createdOnClient: 'boolean NULL',
      createTimeStamp: 'datetime NULL',
    }),
    log('END UPGRADE 5.15.12 KLV-11861'),
  );
  readonly down = noWayBack;
}
