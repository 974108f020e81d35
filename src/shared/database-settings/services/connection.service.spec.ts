import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UserEntity } from '@/shared/user/model/user.entity';
import { TokenService } from '@/shared/user/services/token.service';
import { UserService } from '@/shared/user/services/user.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { ConnectionService } from './connection.service';
import { DatabaseSettingsService } from './database-settings.service';

describe('the connection to the server', () => {
  let connection: ConnectionService;

  beforeEach(async () => {
    await createTestApp();
    connection = TestBed.inject(ConnectionService);
  });

  it('is one row, also after it has been opened and changed again', async () => {
    const created = await connection.open();
    await connection.save({ ...created, serverAddress: 'ship', login: 'me', password: 'secret' });
    expect(await connection.open()).toMatchObject({
      guid: created.guid,
      serverAddress: 'ship',
      password: 'secret',
    });
    const rows = TestBed.inject(DatabaseSettingsService).databaseServiceExposed().getRepository();
    expect(await rows.count()).toBe(1);
  });

  it('opens on a full device, and keeps what is typed once there is room', async () => {
    await query(
      `CREATE TRIGGER no_room BEFORE INSERT ON databaseSettings BEGIN SELECT RAISE(ABORT, 'disk is full'); END`,
    );
    const created = { ...(await connection.open()), serverAddress: 'ship' };
    await expect(connection.save(created)).rejects.toThrow('disk is full');
    await query('DROP TRIGGER no_room');
    await connection.save(created);
    expect(await connection.open()).toMatchObject({ serverAddress: 'ship' });
  });

  it('goes back to whom the server has let in, however many others have tried', async () => {
    const own = { serverAddress: 'ship', login: 'me', password: 'mine' };
    await connection.save({ ...(await connection.open()), ...own });
    connection.confirm();
    for (const login of ['mistyped', 'other']) {
      await connection.save({ ...(await connection.open()), serverAddress: 'yard', login });
    }
    await connection.takeBack();
    expect(await connection.open()).toMatchObject(own);
    expect(await TestBed.inject(LocalStorageService).getFormerServer()).toBeFalsy();
  });

  it('forgets the user who logs off, and keeps the server', async () => {
    const users = TestBed.inject(UserService);
    const tokens = TestBed.inject(TokenService);
    await users.LogUserIn(Object.assign(new UserEntity(), { guid: 'me', userNo: '7' }));
    await connection.save({ ...(await connection.open()), serverAddress: 'ship', login: 'me' });
    await connection.finishSetup();
    tokens.setToken('unit', 'mine');
    await connection.logOff();
    expect(await connection.open()).toMatchObject({
      serverAddress: 'ship',
      login: '',
      password: '',
    });
    expect(await users.getLoggedInUser()).toBeUndefined();
    expect(tokens.getCachedToken('unit')).toBeUndefined();
    expect(await TestBed.inject(LocalStorageService).getOpenBefore()).toBe(false);
  });
});
