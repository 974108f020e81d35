import { Entity } from 'typeorm';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import { matchesSearch, noName } from '@/tools/record-texts';

/** A part of the server's installation; every stored record belongs to one. */
@Entity({ name: 'unit' })
export class UnitEntity extends EntityBaseModel {
  @TextColumn()
  unitNo?: string | null;

  @TextColumn()
  name?: string | null;

  @BooleanColumn()
  convertedToMultipleJobGroups?: boolean | null;

  /** The user's choice on this device; the server does not know it. */
  @BooleanColumn()
  MarkedForSynchronization?: boolean | null;

  get noName(): string {
    return noName(this.unitNo, this.name);
  }

  matches({ search }: { search?: string | null }): boolean {
    return matchesSearch(search, this.unitNo, this.name);
  }

  /** Takes the comma-separated unit guids of a user. */
  UnitInUserUnitList(unitGuidList: string | null | undefined): boolean {
    return unitGuidList?.includes(this.guid) ?? false;
  }
}
