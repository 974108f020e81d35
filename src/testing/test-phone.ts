import { Blob as NodeBlob, File as NodeFile } from 'node:buffer';
import { TestBed } from '@angular/core/testing';
import { lastValueFrom } from 'rxjs';
import type { Database } from 'sql.js';
import type { Sandbox } from '../../sandbox/server.ts';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { SynchronizationType } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { SynchronizationService } from '@/shared/services/synchronization/synchronization.service';
import { UnitService } from '@/shared/unit/services/unit.service';
import { memoryDriver } from '@/tools/database/memory-driver';

/** The simulated browser has a `FormData` and files of its own, which `fetch` cannot send. */
export async function sendRealFiles(): Promise<void> {
  const type = 'application/x-www-form-urlencoded';
  const form = await new Response('', { headers: { 'content-type': type } }).formData();
  vi.stubGlobal('FormData', form.constructor);
  vi.stubGlobal('Blob', NodeBlob);
  vi.stubGlobal('File', NodeFile);
}

/** Runs as the run dialog does; fails with the step that failed. */
export async function synchronize(type = SynchronizationType.Synchronize): Promise<void> {
  const service = TestBed.inject(SynchronizationService);
  const phases = [() => service.baseSync(), () => service.synchronize(type)];
  for (const build of phases) {
    await lastValueFrom((await build()).syncTask, { defaultValue: undefined });
  }
}

/** Answers with what failed, and with nothing when the run has ended well. */
export async function runToEnd(
  sandbox: Sandbox,
  type?: SynchronizationType,
): Promise<string | undefined> {
  const failure = await synchronize(type).then(
    () => undefined,
    (error: { message?: string }) => error.message ?? '',
  );
  await becomeQuiet(sandbox);
  return failure;
}

/** Requests tell which device they come from. */
export async function nameDevice(): Promise<void> {
  const storage = TestBed.inject(LocalStorageService);
  await storage.initialize();
  const clientID = await storage.getDeviceId();
  PelmoraApiService.customHeader = { clientVersion: '5.15.38', clientID };
}

/** Everything that the first-run guide does on a new device. */
export async function setUpPhone(unitNo?: string): Promise<void> {
  await nameDevice();
  await synchronize(SynchronizationType.RetrieveUnits);
  await selectUnit(unitNo);
  await synchronize();
}

/** The first one, unless it is named. */
export async function selectUnit(unitNo?: string): Promise<void> {
  const service = TestBed.inject(UnitService);
  const units = await service.getUnits();
  const selected = units.find((unit) => unit.unitNo === unitNo) ?? units[0];
  for (const unit of units) unit.MarkedForSynchronization = unit === selected;
  await service.newUpdateUnitsForSynchronization(units);
}

/** All that is left of the app when the system ends it. */
export function takeImage(): Uint8Array {
  return memoryDriver(BaseDatabaseEntity.connection).databaseConnection.export();
}

/**
 * What nobody waits for, such as confirmations, is over once the server has heard nothing for a while. That is
 * counted in turns, each of which lets requests arrive: on a busy machine, time alone passes without any.
 */
export async function becomeQuiet({ requests }: Sandbox): Promise<void> {
  let heard: number;
  do {
    heard = requests.all().length;
    for (let turn = 0; turn < 10; turn++) await new Promise((resolve) => setTimeout(resolve, 1));
  } while (
    requests.all().length > heard ||
    requests.all().some(({ status, fault }) => status === undefined && !fault)
  );
}

/** Tells of each change of the database, of a batch once: a long one also reports while it pauses. */
export function followWrites(changed: () => void): void {
  const driver = memoryDriver(BaseDatabaseEntity.connection);
  driver.autoSave = async () => {
    if (!isInTransaction(driver.databaseConnection)) changed();
  };
}

/** SQLite allows no transaction within another. */
function isInTransaction(database: Database): boolean {
  try {
    database.run('BEGIN');
  } catch {
    return true;
  }
  database.run('COMMIT');
  return false;
}
