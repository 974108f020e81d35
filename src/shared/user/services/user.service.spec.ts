import { TestBed } from '@angular/core/testing';
import { provideHttpClient } from '@angular/common/http';
import { provideTranslateService } from '@ngx-translate/core';
import type { DataSource } from 'typeorm';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UnitEntity } from '@/shared/unit/model/unit.entity';
import { UnitService } from '@/shared/unit/services/unit.service';
import { where } from '@/tools/database/sql';
import { openTestDatabase } from '@/testing/test-database';
import { UserEntity } from '../model/user.entity';
import { UserRightService } from './user-right.service';
import { listGuids, UserService } from './user.service';

const user = (guid: string, unitGuid: string, fields: Partial<UserEntity> = {}) =>
  Object.assign(new UserEntity(), { guid, unitGuid, userNo: guid, ...fields });

describe('UserService', () => {
  let connection: DataSource;
  let users: UserService;

  beforeEach(async () => {
    connection = await openTestDatabase();
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideTranslateService()] });
    users = TestBed.inject(UserService);
  });

  afterEach(() => connection.destroy());

  it('has one logged-in user, who is known in each unit by another record', async () => {
    const units = TestBed.inject(UnitService);
    const [ship, plant] = ['ship', 'plant'].map((guid) =>
      Object.assign(new UnitEntity(), { guid, unitNo: guid }),
    );
    await units.newUpdateUnitsForSynchronization([
      ship,
      Object.assign(plant, { MarkedForSynchronization: true }),
    ]);
    await users.updateOrInsertEntities([user('there', 'plant', { userNo: '7' })]);
    await users.LogUserIn(user('before', 'ship'));
    await users.LogUserIn(user('here', 'ship', { userNo: '7', roleGuidList: 'engineer' }));
    // The server does not tell his roles in each run.
    await users.LogUserIn(user('here', 'ship', { userNo: '7' }));
    expect(await users.getLoggedInUser()).toMatchObject({
      guid: 'here',
      roleGuidList: 'engineer',
    });
    expect((await users.getLoggedInUserForUnit(undefined))?.guid).toBe('there');
    expect((await users.getLoggedInUserForUnit('ship'))?.guid).toBe('here');
    await users.LogUserOff();
    expect(await users.getLoggedInUser()).toBeUndefined();
    expect(await users.getLoggedInUserForUnit('ship')).toBeUndefined();
  });

  it('finds colleagues of a unit by number, name or guid', async () => {
    await users.updateOrInsertEntities([
      user('c', 'ship', { name: 'Maria' }),
      user('a', 'ship', { name: 'Nikos' }),
      user('m', 'plant', { name: 'Maria' }),
    ]);
    const ofShip = where('user.unitGuid = :unitGuid', { unitGuid: 'ship' });
    const find = async (text: string) =>
      (await users.searchLike(text, ofShip)).map(({ guid }) => guid);
    expect(await find('')).toEqual(['a', 'c']);
    expect(await find('MAR')).toEqual(['c']);
    expect(await find('A')).toEqual(['a', 'c']);
  });

  it('lists granted units, a gap for one without guid', () => {
    const references = ['A', null, 'C'].map((guid) => ({ guidForReferencedObject: guid }));
    expect(listGuids(references)).toBe('A,,C');
  });

  it('knows the rights as the server spells them, and new ones once they are read', async () => {
    const rights = TestBed.inject(UserRightService);
    await TestBed.inject(LocalStorageService).SetUserRights(['Counter', 'AllowEnterCounterValue']);
    await rights.updateUserRights();
    expect(rights.haveCounterUserRights()).toBe(false);
    await TestBed.inject(LocalStorageService).SetUserRights([
      'Counter',
      'CounterType',
      'AllowEnterCounterValue',
      'job_update',
    ]);
    expect(rights.haveCounterUserRights()).toBe(false);
    await rights.updateUserRights();
    expect(rights.haveCounterUserRights()).toBe(true);
    expect(rights.haveCreateRunOnceJobUpdate()).toBe(false);
  });
});
