import { Injectable, inject } from '@angular/core';
import { LicenseDatabaseService } from '@/shared/license/services/license-database.service';
import { checkForeignKeys, reserveRoom } from '@/tools/database/connections';
import { readAppInfo, type AppInfo } from '@/tools/device/app-info';
import { readDeviceInfo, type DeviceInfo } from '@/tools/device/device-info';
import { BaseDatabaseEntity } from './base-database-entity.service';

/** Facts about the app, the device and the server. */
@Injectable({ providedIn: 'root' })
export class EnvironmentService {
  private readonly licenses = inject(LicenseDatabaseService);

  private app: Partial<AppInfo> = {};
  private device: Partial<DeviceInfo> = {};
  private kolvaneVersionNumber?: string;

  get appName() {
    return this.app.name;
  }

  get appVersion() {
    return this.app.version ?? '5.15.27';
  }

  get osVersion() {
    return this.device.osVersion;
  }

  get manufacturer() {
    return this.device.manufacturer;
  }

  get model() {
    return this.device.model;
  }

  get platform() {
    return this.device.platform;
  }

  get platformVersion() {
    return this.device.webViewVersion;
  }

  /** Of the server's installation; it arrives a moment after `initialize` has ended. */
  get kolvaneVersion() {
    return this.kolvaneVersionNumber;
  }

  async initialize(): Promise<void> {
    try {
      this.app = await readAppInfo();
      this.device = await readDeviceInfo();
    } catch (error) {
      console.warn('The device does not describe itself; requests go without its facts.', error);
    }
    void this.setKolvaneVersion();
  }

  /** Holds for the whole connection, until it is switched again. */
  setForeignKeyCheckEnabled(enabled: boolean): Promise<void> {
    return checkForeignKeys(BaseDatabaseEntity.connection, enabled);
  }

  /** Before a run that fetches everything. */
  reserveRoom(): Promise<void> {
    return reserveRoom(BaseDatabaseEntity.connection);
  }

  private async setKolvaneVersion(): Promise<void> {
    const license = await this.licenses.fetchOne();
    if (license) this.kolvaneVersionNumber = license.kolvaneVersion;
  }
}
