import { TestBed } from '@angular/core/testing';
import { startSandbox, type Sandbox, type SandboxOptions } from '../../sandbox/server.ts';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import type { DatabaseSettingsEntity } from '@/shared/database-settings/model/database-settings.entity';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { provideTestApp } from './test-app';
import { openTestDatabase } from './test-database';

/** A new device with an empty database whose stored connection leads to a sandbox installation. */
export async function startTestServer(options: SandboxOptions = {}): Promise<Sandbox> {
  const sandbox = await startSandbox(options);
  await startTestDevice(sandbox);
  return sandbox;
}

/** The app starts on a new device, or on the one whose database `image` holds. */
export async function startTestDevice(
  sandbox: Sandbox,
  image?: Uint8Array,
  { login, password }: { login: string; password: string } = sandbox.state.accounts[0],
): Promise<void> {
  await openTestDatabase(image);
  provideTestApp();
  await storeConnection({ serverAddress: sandbox.url, login, password });
}

/** What is left out keeps its stored value. */
export async function storeConnection(changes: Partial<DatabaseSettingsEntity>): Promise<void> {
  const settings = TestBed.inject(DatabaseSettingsService);
  const stored = await settings.getFirstDbSetting();
  const key = { guid: 'connection', databaseId: 1 };
  await settings.databaseServiceExposed().updateOrInsertEntity(Object.assign(stored, key, changes));
  await TestBed.inject(PelmoraApiService).reloadDatabaseSettings();
}

export async function stopTestServer(sandbox: Sandbox): Promise<void> {
  await sandbox.close();
  await BaseDatabaseEntity.connection.destroy();
}
