import { Entity } from 'typeorm';
import { BooleanColumn, TextColumn } from '@/shared/model/columns';
import { EntityBaseModel } from '@/shared/model/entity-base.model';
import type { HypermediaLink } from '@/tools/links.helper';
import { noName } from '@/tools/record-texts';

/** Another record that the server names by its guid. */
export interface GuidReference {
  guidForReferencedObject?: string | null;
}

@Entity({ name: 'user' })
export class UserEntity extends EntityBaseModel {
  @TextColumn()
  name?: string | null;

  @TextColumn()
  userNo?: string | null;

  @TextColumn()
  login?: string | null;

  /** True on the row of the logged-in user alone. */
  @BooleanColumn()
  loggedIn?: boolean | null;

  @TextColumn()
  roleGuidList?: string | null;

  @TextColumn()
  unitGuidList?: string | null;

  @TextColumn()
  unitNo?: string | null;

  links?: HypermediaLink[];
  units?: GuidReference[];
  roles?: GuidReference[];

  get noName(): string {
    return noName(this.userNo, this.name);
  }

  getUnitGuidListAsArray(): string[] {
    return this.unitGuidList ? this.unitGuidList.split(',') : [];
  }
}
