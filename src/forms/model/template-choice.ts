import type { UnitEntity } from '@/shared/unit/model/unit.entity';
import type { UserEntity } from '@/shared/user/model/user.entity';
import type { ActivityGroupEntity } from './activity-group.entity';
import type { FormTemplateEntity } from './form-template.entity';

/** What a user may make forms of: the templates of a unit, and the groups that they stand in. */
export class TemplateChoice {
  /** Those in which there is a template for the user. */
  readonly units: UnitEntity[];

  constructor(
    private readonly currentUser: UserEntity | undefined,
    synchronizedUnits: UnitEntity[],
    private readonly activityGroups: ActivityGroupEntity[],
    private readonly templates: FormTemplateEntity[],
  ) {
    this.units = synchronizedUnits.filter((unit) => this.filterFormTemplates(unit).length > 0);
  }

  getActivityGroups(unit: UnitEntity): ActivityGroupEntity[] {
    const used = new Set(
      this.filterFormTemplates(unit).map(({ activityGroupGuid }) => activityGroupGuid),
    );
    return this.activityGroups.filter(({ guid }) => used.has(guid));
  }

  /** Of one activity group, or of all. */
  filterFormTemplates(unit: UnitEntity, group?: ActivityGroupEntity): FormTemplateEntity[] {
    return this.templates.filter(
      (template) =>
        template.unitGuid === unit.guid &&
        (!group || template.activityGroupGuid === group.guid) &&
        template.userHasconfidentialityAndAccess(this.currentUser, unit),
    );
  }
}
