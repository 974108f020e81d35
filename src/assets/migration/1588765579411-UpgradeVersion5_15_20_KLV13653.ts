/*
 * Creates two link tables around job templates, one for resources and one for job groups, both
 * pointing to the template through jobTemplateGuid.
 */
import type { MigrationInterface } from 'typeorm';
import { baseColumns, createTable, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51520KLV136531588765579411 implements MigrationInterface {
  readonly name = 'UpgradeVersion51520KLV136531588765579411';
  /**
   * Each row also carries the number and name of both sides, so these copies must be kept in step
   * with their sources. The columns listed here are all nullable, so the database accepts
   * incomplete links.
   */
  readonly up = upgrade(
    createTable('jobTemplateResource', {
      ...baseColumns,
      resourceNo: 'varchar(255) NULL',
      resourceName: 'varchar(255) NULL',
      templateNo: 'varchar(255) NULL',
      templateName: 'varchar(255) NULL',
      guidForReferencedObject: 'varchar(255) NULL',
      jobTemplateGuid: 'varchar(255) NULL',
    }),
    createTable('jobTemplateJobGroup', {
      ...baseColumns,
      jobGroupNo: 'varchar(255) NULL',
      jobGroupName: 'varchar(255) NULL',
      templateNo: 'varchar(255) NULL',
      templateName: 'varchar(255) NULL',
      guidForReferencedObject: 'varchar(255) NULL',
      jobTemplateGuid: 'varchar(255) NULL',
    }),
  );
  readonly down = noWayBack;
}
