/*
 * Adds an item number and name to both jobItem and jobHistoryItem, after a single log step.
 */
import type { MigrationInterface } from 'typeorm';
import { addColumns, log, noWayBack, upgrade } from '@/tools/database/migration-steps';

export class UpgradeVersion51527KLV153841607434200548 implements MigrationInterface {
  readonly name = 'UpgradeVersion51527KLV153841607434200548';
  /**
   * The values are copies beside the item reference, and rows stored earlier hold NULL until they
   * are filled.
   */
  readonly up = upgrade(
    log('UpgradeVersion51527KLV153841607434200548'),
    addColumns('jobItem', {
      itemNo: 'varchar NULL',
      itemName: 'varchar NULL',
    }),
    addColumns('jobHistoryItem', {
      itemNo: 'varchar NULL',
      itemName: 'varchar NULL',
    }),
  );
  readonly down = noWayBack;
}
