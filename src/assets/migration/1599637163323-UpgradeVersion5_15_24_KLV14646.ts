/*
 * Creates jobMSDocument, which attaches a management system document to a job through jobGuid, and
 * jobMSDocumentCache, which keeps a file location for such a document through jobMSDocumentGuid.
 */
import type { MigrationInterface } from 'typeorm';
import { createTable, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51524KLV146461599637163323 implements MigrationInterface {
  readonly name = 'UpgradeVersion51524KLV146461599637163323';
  /**
   * The first key, ManagementSystemDocumentNo, starts with a capital unlike its neighbours, and
   * property access in TypeScript is case-sensitive. Both tables have their own updateDate, so a
   * query that joins them must qualify that column.
   */
  readonly up = upgrade(
    createTable('jobMSDocument', {
      guid: 'varchar PRIMARY KEY NOT NULL',
      deleted: 'boolean NULL',
      unitGuid: 'varchar NULL',
      baseUnitGuid: 'boolean NULL',
      modified: 'datetime NULL',
      retrieved: 'datetime NULL',
      ManagementSystemDocumentNo: 'varchar(255) NULL',
      managementSystemDocumentSubject: 'varchar(255) NULL',
      managementSystemNo: 'varchar(255) NULL',
      managementSystemTitle: 'varchar(255) NULL',
      updateDate: 'datetime NULL',
      jobGuid: 'varchar(255) NULL',
    }),
    createTable('jobMSDocumentCache', {
      guid: 'varchar PRIMARY KEY NOT NULL',
      deleted: 'boolean NULL',
      unitGuid: 'varchar NULL',
      baseUnitGuid: 'boolean NULL',
      modified: 'datetime NULL',
      retrieved: 'datetime NULL',
      fileLocation: 'varchar(255) NULL',
      timeStamp: 'datetime NULL',
      updateDate: 'datetime NULL',
      jobMSDocumentGuid: 'varchar(255) NULL',
    }),
  );
  readonly down = noWayBack;
}
