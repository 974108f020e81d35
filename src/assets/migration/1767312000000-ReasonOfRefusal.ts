import type { MigrationInterface } from 'typeorm';
import { addColumns, noWayBack, upgrade } from '@/tools/database/migration-steps';

/** Why the server did not take a change or a form. */
export class ReasonOfRefusal1767312000000 implements MigrationInterface {
  readonly name = 'ReasonOfRefusal1767312000000';
  readonly up = upgrade(
    addColumns('changeLog', { refusal: 'varchar' }),
    addColumns('kolvaneForm', { refusal: 'varchar' }),
  );
  readonly down = noWayBack;
}
