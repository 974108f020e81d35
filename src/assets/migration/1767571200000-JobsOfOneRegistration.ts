import type { MigrationInterface } from 'typeorm';
import { keepOnlyKey, noWayBack, upgrade } from '@/tools/database/migration-steps';

/**
 * Earlier releases let no two jobs name the same registration. One that waits here does so together with the copy
 * that the server has sent of it.
 */
export class JobsOfOneRegistration1767571200000 implements MigrationInterface {
  readonly name = 'JobsOfOneRegistration1767571200000';
  readonly up = upgrade(keepOnlyKey('job', ['guid']));
  readonly down = noWayBack;
}
