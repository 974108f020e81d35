import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UserEntity } from '@/shared/user/model/user.entity';
import { FormTemplateEntity } from './form-template.entity';

describe('FormTemplateEntity', () => {
  const unit = Object.assign(new UnitEntity(), { guid: 'ship' });
  const user = { guid: 'anna', unitGuidList: 'plant,ship', roleGuidList: 'engineer,deck' };

  it.each([
    ['nobody named', {}, null, true],
    ['the user named', {}, 'bob,anna', true],
    ['a role named', {}, 'deck', true],
    ['a role that the user lost', { roleGuidList: null }, 'deck', false],
    ['no role, and a comma at the end', { roleGuidList: '' }, 'deck,', false],
    ['a blank before the name', {}, 'bob, anna', false],
    ['a user without the unit', { unitGuidList: 'plant' }, 'anna', false],
    ['a user without any unit', { unitGuidList: null }, null, false],
  ])('decides who may use it: %s', (_case, changes, formTemplateConfidentialityList, allowed) => {
    const template = Object.assign(new FormTemplateEntity(), { formTemplateConfidentialityList });
    const someone = Object.assign(new UserEntity(), user, changes);
    expect(template.userHasconfidentialityAndAccess(someone, unit)).toBe(allowed);
  });
});
