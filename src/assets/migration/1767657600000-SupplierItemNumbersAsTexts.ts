import type { MigrationInterface } from 'typeorm';
import { keepTexts, noWayBack, upgrade } from '@/tools/database/migration-steps';

/** Suppliers number their items as they like, also with zeros in front. */
export class SupplierItemNumbersAsTexts1767657600000 implements MigrationInterface {
  readonly name = 'SupplierItemNumbersAsTexts1767657600000';
  readonly up = upgrade(keepTexts('item', 'standardSupplierItemNo'));
  readonly down = noWayBack;
}
