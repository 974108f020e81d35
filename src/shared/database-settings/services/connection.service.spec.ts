import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it } from 'vitest';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { UserEntity } from '@/shared/user/model/user.entity';
import { TokenService } from '@/shared/user/services/token.service';
import { UserService } from '@/shared/user/services/user.service';
import { createTestApp, provideTestApp } from '@/testing/test-app';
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

  it('stays that of the user at work, whoever else tries his own, and however that ends', async () => {
    const own = { serverAddress: 'ship', login: 'me', password: 'mine' };
    await connection.save({ ...(await connection.open()), ...own });
    await TestBed.inject(UserService).LogUserIn(Object.assign(new UserEntity(), { guid: 'me' }));
    const enter = async (login: string) => {
      const other = { serverAddress: 'yard', login, password: 'his' };
      await connection.save({ ...(await connection.open()), ...other });
      expect(await connection.open()).toMatchObject(other);
      expect(await TestBed.inject(GlobalSettingsBase).getDatabaseSettings()).toMatchObject(other);
    };
    await enter('mistyped');
    await enter('other');
    await connection.takeBack();
    expect(await connection.open()).toMatchObject(own);
    await enter('other');
    provideTestApp();
    connection = TestBed.inject(ConnectionService);
    expect(await connection.open()).toMatchObject({ serverAddress: 'ship', login: 'me' });
    await enter('other');
    await connection.confirm();
    provideTestApp();
    expect(await TestBed.inject(ConnectionService).open()).toHaveProperty('login', 'other');
  });

  it('is stored as the user at work types it: the new password must not wait for a network', async () => {
    await connection.save({ ...(await connection.open()), login: 'me', password: 'old' });
    await TestBed.inject(UserService).LogUserIn(Object.assign(new UserEntity(), { guid: 'me' }));
    await connection.save({ ...(await connection.open()), password: 'new' });
    await connection.takeBack();
    expect(await connection.open()).toHaveProperty('password', 'new');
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
