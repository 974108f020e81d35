/*
 * Widens job, jobGroup, component and options with columns for job templates, reporting and
 * remarks, using one addColumns step per group of columns.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51519KLV130761586946408219 implements MigrationInterface {
  readonly name = 'UpgradeVersion51519KLV130761586946408219';
  /**
   * job is extended in two separate steps, first by two columns and then by four, so six in total.
   * Of the four display options only kolvaneAppShowDocuments defaults to 1; the other three start
   * at 0 and must be switched on.
   */
  readonly up = upgrade(
    log('START UPGRADE 5.15.19 KLV-13076'),
    addColumns('job', {
      reportedBy: 'varchar(255) DEFAULT NULL',
      remarks: 'varchar(255) DEFAULT NULL',
    }),
    addColumns('jobGroup', { availableInApp: 'boolean DEFAULT NULL' }),
    addColumns('component', { componentTypeNo: 'varchar(255) DEFAULT NULL' }),
    addColumns('job', {
      componentTypeNo: 'varchar(255) DEFAULT NULL',
      jobTemplateGuid: 'varchar(255) DEFAULT NULL',
      jobTemplateNo: 'varchar(255) DEFAULT NULL',
      jobTemplateName: 'varchar(255) DEFAULT NULL',
    }),
    addColumns('options', {
      kolvaneAppShowDocuments: 'bit DEFAULT 1',
      kolvaneAppShowJobTemplates: 'bit DEFAULT 0',
      kolvaneAppShowReportedBy: 'bit DEFAULT 0',
      kolvaneAppShowRemarks: 'bit DEFAULT 0',
    }),
    log('END UPGRADE 5.15.19 KLV-13076'),
  );
  readonly down = noWayBack;
}
