/*
 * Checks that a `TemplateChoice` leaves out units and groups that would end in an empty list. One
 * set of templates holds a case for each reason to be left out, and the expectations go from units
 * to groups to templates.
 */
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UserEntity } from '@/shared/user/model/user.entity';
import { ActivityGroupEntity } from './activity-group.entity';
import { FormTemplateEntity } from './form-template.entity';
import { TemplateChoice } from './template-choice';

const unit = (guid: string) => Object.assign(new UnitEntity(), { guid });
const group = (guid: string) => Object.assign(new ActivityGroupEntity(), { guid });
/**
 * `only` names the users to whom the template is confined.
 */
const template = (guid: string, unitGuid: string, activityGroupGuid: string, only = '') =>
  Object.assign(new FormTemplateEntity(), {
    guid,
    unitGuid,
    activityGroupGuid,
    formTemplateConfidentialityList: only,
  });

it('offers only what leads to a template that the user may use', () => {
  // `foreign` is missing from the user's units, so its template does not count although the unit
  // itself is handed in.
  const user = Object.assign(new UserEntity(), { guid: 'me', unitGuidList: 'ship,plant,barge' });
  const [ship, plant, barge, foreign] = ['ship', 'plant', 'barge', 'foreign'].map(unit);
  const [permits, reports] = ['permits', 'reports'].map(group);
  const choice = new TemplateChoice(
    user,
    [ship, plant, barge, foreign],
    [permits, reports],
    [
      template('hot work', 'ship', 'permits'),
      template('incident', 'ship', 'reports', 'somebody else'),
      template('of a group that is not stored', 'ship', 'lost'),
      template('incident', 'plant', 'reports', 'me'),
      template('incident', 'barge', 'reports', 'somebody else'),
      template('hot work', 'foreign', 'permits'),
      template('hot work', 'not synchronized', 'permits'),
    ],
  );
  // `barge` drops out because its one template is for somebody else.
  expect(choice.units).toEqual([ship, plant]);
  expect(choice.getActivityGroups(ship)).toEqual([permits]);
  expect(choice.getActivityGroups(plant)).toEqual([reports]);
  // A template whose group is not stored still shows when no group is asked for; with a group, as
  // below, it does not.
  expect(choice.filterFormTemplates(ship).map(({ guid }) => guid)).toEqual([
    'hot work',
    'of a group that is not stored',
  ]);
  expect(choice.filterFormTemplates(ship, permits)).toMatchObject([{ guid: 'hot work' }]);
});
