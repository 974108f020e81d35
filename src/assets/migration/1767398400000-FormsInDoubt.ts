import type { MigrationInterface } from 'typeorm';
import { addColumns, noWayBack, upgrade } from '@/tools/database/migration-steps';

/** Whether the server may have a form that was sent. */
export class FormsInDoubt1767398400000 implements MigrationInterface {
  readonly name = 'FormsInDoubt1767398400000';
  readonly up = upgrade(addColumns('kolvaneForm', { inDoubt: 'boolean' }));
  readonly down = noWayBack;
}
