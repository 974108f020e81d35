import type { MigrationInterface } from 'typeorm';
import { keepOnlyKey, noWayBack, upgrade } from '@/tools/database/migration-steps';

/** Two jobs made on the device can expect the same fault: its guid alone is no key. */
export class ExpectedFaultsOfEachJob1767225600000 implements MigrationInterface {
  readonly name = 'ExpectedFaultsOfEachJob1767225600000';
  readonly up = upgrade(keepOnlyKey('jobExpectedFault', ['guid', 'jobGuid']));
  readonly down = noWayBack;
}
