import { TestBed } from '@angular/core/testing';
import type { Sandbox } from '../../../sandbox/server.ts';
import { DatabaseSettingsService } from '@/shared/database-settings/services/database-settings.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { becomeQuiet, nameDevice, setUpPhone, takeImage } from '../test-phone';
import { startTestDevice } from '../test-server';

interface Login {
  login: string;
  password: string;
}

/** All that is left of a device that is switched off. */
export interface Device {
  image: Uint8Array;
  settings: [string, string][];
  /** The password lies in the device's protected store. */
  login: Login;
}

export const readLogin = (): Promise<Login> =>
  TestBed.inject(DatabaseSettingsService).getFirstDbSetting();

export const readDevice = (login: Login): Device => ({
  image: takeImage(),
  settings: Object.entries(localStorage),
  login,
});

export async function switchOff(): Promise<Device> {
  const device = readDevice(await readLogin());
  await BaseDatabaseEntity.connection.destroy();
  return device;
}

export async function switchOn(sandbox: Sandbox, device: Device): Promise<void> {
  localStorage.clear();
  for (const [key, value] of device.settings) localStorage.setItem(key, value);
  await startTestDevice(sandbox, device.image, device.login);
  await nameDevice();
  await TestBed.inject(UserRightService).updateUserRights();
}

/** A new device, up to the end of its first run. */
export async function install(sandbox: Sandbox, unitNo?: string, login?: Login): Promise<void> {
  localStorage.clear();
  await startTestDevice(sandbox, undefined, login);
  await setUpPhone(unitNo);
  await becomeQuiet(sandbox);
}
