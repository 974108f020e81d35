import { Entity } from 'typeorm';
import { BooleanColumn, DateColumn, NumberColumn, TextColumn } from '@/shared/model/columns';
import { BelongsTo } from '@/shared/model/relations';
import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import type { UserEntity } from '@/shared/user/model/user.entity';
import { matchesSearch, noName } from '@/tools/record-texts';
import type { ActivityGroupEntity } from './activity-group.entity';

/** The definition of a kind of form. One template may serve several units, with a row for each. */
@Entity({ name: 'formTemplate' })
export class FormTemplateEntity {
  @TextColumn({ primary: true })
  guid!: string;

  @TextColumn({ primary: true })
  unitGuid!: string;

  @BooleanColumn()
  deleted?: boolean | null;

  @TextColumn()
  baseUnitGuid?: string | null;

  @BooleanColumn()
  locked?: boolean | null;

  @DateColumn()
  modified?: string | null;

  @DateColumn()
  retrieved?: string | null;

  @TextColumn()
  formTemplateNo?: string | null;

  @TextColumn()
  formTemplateName?: string | null;

  /** The content that a new form starts with. */
  @TextColumn()
  formLayoutJSON?: string | null;

  /** The server's stamp of this version. */
  @NumberColumn()
  hashCode?: number | null;

  @TextColumn()
  helpDescription?: string | null;

  /** Comma-separated guids of the users and roles who may use the template; empty: everyone. */
  @TextColumn()
  formTemplateConfidentialityList?: string | null;

  @BooleanColumn()
  doNotShowInApp?: boolean | null;

  @TextColumn()
  activityGroupGuid?: string | null;

  @BooleanColumn()
  requiresApproval?: boolean | null;

  @BelongsTo('activityGroup', 'activityGroupGuid', { eager: true })
  activityGroupEntity?: ActivityGroupEntity | null;

  get noName(): string {
    return noName(this.formTemplateNo, this.formTemplateName);
  }

  get getName(): string {
    return this.formTemplateName || this.formTemplateNo || '';
  }

  matches({ search }: { search?: string | null }): boolean {
    return this.matchesSearch(search);
  }

  matchesSearch(search: string | null | undefined): boolean {
    return matchesSearch(search, this.formTemplateName, this.formTemplateNo);
  }

  /** What the server needs to know of a template that the device holds. */
  createDeviceObject(): FormTemplateEntity {
    const { guid, unitGuid, hashCode } = this;
    return Object.assign(new FormTemplateEntity(), { guid, unitGuid, hashCode });
  }

  userHasconfidentialityAndAccess(
    user: UserEntity | null | undefined,
    unit: UnitEntity | null | undefined,
  ): boolean {
    if (!user || !unit?.UnitInUserUnitList(user.unitGuidList)) return false;
    if (!this.formTemplateConfidentialityList) return true;
    const admitted = this.formTemplateConfidentialityList.split(',');
    const roles = user.roleGuidList?.split(',') ?? [];
    return [user.guid, ...roles].some((guid) => guid !== '' && admitted.includes(guid));
  }
}
