import type { MigrationInterface } from 'typeorm';
import { addColumns, noWayBack, upgrade } from '@/tools/database/migration-steps';

/** What a run without a failure has left to the next one. */
export class ChangesThatWaitOn1767484800000 implements MigrationInterface {
  readonly name = 'ChangesThatWaitOn1767484800000';
  readonly up = upgrade(addColumns('changeLog', { taken: 'boolean', passedOver: 'boolean' }));
  readonly down = noWayBack;
}
