import { Entity } from 'typeorm';
import { BooleanColumn, NumberColumn, TextColumn } from '@/shared/model/columns';

/** The server's description of its installation: the table holds one row. */
@Entity({ name: 'license' })
export class LicenseEntity {
  /** Always 1. */
  @NumberColumn({ primary: true })
  licenseId!: number;

  @TextColumn({ nullable: false })
  kolvaneVersion!: string;

  @BooleanColumn({ nullable: false, default: false })
  fleetManagement!: boolean;

  @TextColumn({ nullable: false })
  fleetManagementRole!: string;

  @BooleanColumn({ nullable: false, default: false })
  sparePartLocation!: boolean;

  @BooleanColumn({ nullable: false, default: false })
  pelmoraForms!: boolean;

  atVersionOrBefore(version: string): boolean {
    return this.versionCompare(this.kolvaneVersion, version) <= 0;
  }

  /**
   * -1, 0 or 1, and NaN when the two cannot be ordered. Parts after the first compare digit by digit,
   * so 5.15.3 is above 5.15.26; for any other question about versions take `isVersionAtLeast`.
   */
  versionCompare(first: string | null | undefined, second: string | null | undefined): number {
    const firstParts = (first ?? 'none').split('.');
    const secondParts = (second ?? 'none').split('.');
    const shared = Math.min(firstParts.length, secondParts.length);
    for (let index = 0; index < shared; index++) {
      const order =
        index === 0
          ? compareWhole(firstParts[0], secondParts[0])
          : Math.sign(asFraction(firstParts[index]) - asFraction(secondParts[index]));
      if (order !== 0) return order;
    }
    return Math.sign(firstParts.length - secondParts.length);
  }
}

const leadingDigits = (part: string) => /^\d+/.exec(part)?.[0];

const asFraction = (part: string) => Number(`0.${leadingDigits(part) ?? 0}`);

function compareWhole(first: string, second: string): number {
  const [firstDigits, secondDigits] = [leadingDigits(first), leadingDigits(second)];
  if (!firstDigits && !secondDigits && first !== second) return first < second ? -1 : 1;
  if (first === second) return 0;
  return Math.sign(Number(firstDigits ?? first) - Number(secondDigits ?? second));
}
