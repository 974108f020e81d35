/*
 * Checks against a test database that a connection's password reaches those who ask the settings
 * service, but does not stay in the `databaseSettings` table. It reads the column with raw SQL
 * beside `getFirstDbSetting`, because the two must differ: the entity carries the password while
 * the column is empty.
 */
import { TestBed } from '@angular/core/testing';
import { ProtectedStore } from '@/tools/device/protected-store';
import { openTestDatabase } from '@/testing/test-database';
import { DatabaseSettingsEntity } from '../model/database-settings.entity';
import { DatabaseSettingsService } from './database-settings.service';

describe('DatabaseSettingsService', () => {
  it('keeps the password out of the table, also one that an older version left there', async () => {
    const connection = await openTestDatabase();
    const settings = TestBed.inject(DatabaseSettingsService);
    const column = async () =>
      (await connection.query('SELECT password FROM databaseSettings'))[0].password;
    expect((await settings.getFirstDbSetting()).guid).toBeUndefined();

    const record = {
      guid: '1',
      databaseId: 1,
      serverAddress: 'ship',
      login: 'me',
      password: 'one',
    };
    await settings
      .databaseServiceExposed()
      .updateOrInsertEntity(Object.assign(new DatabaseSettingsEntity(), record));
    expect(await column()).toBe('');
    expect(await settings.getFirstDbSetting()).toMatchObject(record);

    // Raw SQL goes round the service and leaves a password in the table. The next read must return
    // 'two' and empty the column; the read after that shows that the password no longer depends on
    // the column.
    await connection.query(`UPDATE databaseSettings SET password = 'two'`);
    expect((await settings.getFirstDbSetting()).password).toBe('two');
    expect(await column()).toBe('');
    expect((await settings.getFirstDbSetting()).password).toBe('two');
    await TestBed.inject(ProtectedStore).set('serverPassword', '');
    await connection.destroy();
  });
});
