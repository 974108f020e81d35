import type { Signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import { ConnectionService } from '@/shared/database-settings/services/connection.service';
import { createTestApp } from '@/testing/test-app';
import { DatabaseSettingsPage } from './database-settings.page';

/** What the screen's fields do. */
interface OpenPage {
  databaseSettings: Signal<DatabaseSettingsEntity>;
  change(typed: Partial<DatabaseSettingsEntity>): void;
}

type Typed = Partial<DatabaseSettingsEntity>[];

it.each<[Typed, string]>([
  [[{ login: 'somebody' }, { serverAddress: 'ship' }], 'stored'],
  [[{ serverAddress: 'elsewhere' }], ''],
  [[{ useHttps: false }], ''],
  [[{ serverAddress: 'ships' }, { useHttps: false }, { serverAddress: 'ship' }], ''],
  [[{ serverAddress: 'ships' }, { serverAddress: 'ship' }], 'stored'],
  [[{ password: 'typed' }, { serverAddress: 'elsewhere' }], 'typed'],
])('sends after %j the password "%s"', async (typed, password) => {
  await createTestApp();
  const connection = TestBed.inject(ConnectionService);
  const known = { serverAddress: 'ship', useHttps: true, login: 'me', password: 'stored' };
  await connection.save({ ...(await connection.open()), ...known });
  const screen: unknown = TestBed.createComponent(DatabaseSettingsPage).componentInstance;
  const page = screen as OpenPage;
  await vi.waitFor(() => expect(page.databaseSettings().password).toBe('stored'));
  for (const each of typed) page.change(each);
  expect(page.databaseSettings().password).toBe(password);
});
