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
}
