import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { JobListService } from '@/job/Job/services/job-list.service';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { LicenseDatabaseService } from '@/shared/license/services/license-database.service';
import { TokenService } from '@/shared/user/services/token.service';
import { runBatch } from '@/tools/database/batch';
import { reserveRoom } from '@/tools/database/connections';
import { readAppInfo, type AppInfo } from '@/tools/device/app-info';
import { readDeviceInfo, type DeviceInfo } from '@/tools/device/device-info';
import { NavigationService } from '@/tools/navigation.service';
import { AlertService } from './alert.service';
import { BaseDatabaseEntity } from './base-database-entity.service';
import { GlobalSettingsBase } from './global-settings.base';
import { LocalStorageService } from './local-storage.service';

/** The connection to the server outlives the user's data. */
const KEPT_TABLE = 'databaseSettings';

/** Facts about the app, the device and the server, and the upkeep of the local database. */
@Injectable({ providedIn: 'root' })
export class EnvironmentService {
  private readonly alerts = inject(AlertController);
  private readonly alert = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly storage = inject(LocalStorageService);
  private readonly navigation = inject(NavigationService);
  private readonly licenses = inject(LicenseDatabaseService);
  private readonly jobLists = inject(JobListService);
  private readonly globalSettings = inject(GlobalSettingsBase);
  private readonly tokens = inject(TokenService);
  private readonly api = inject(PelmoraApiService);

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
  async setForeignKeyCheckEnabled(enabled: boolean): Promise<void> {
    await BaseDatabaseEntity.connection.query(`PRAGMA foreign_keys=${enabled ? 'ON' : 'OFF'};`);
  }

  /** Before a run that fetches everything. */
  reserveRoom(): Promise<void> {
    return reserveRoom(BaseDatabaseEntity.connection);
  }

  /** Ends when the question is on the screen, not when the user has answered it. */
  async clearData(): Promise<void> {
    const alert = await this.alerts.create({
      header: this.translate.instant('Settings.ClearData'),
      message: this.translate.instant('Settings.ClearDataMessage'),
      buttons: [
        { text: this.translate.instant('General.Cancel'), role: 'cancel' },
        { text: this.translate.instant('General.Yes'), handler: () => void this.removeAllData() },
      ],
    });
    await alert.present();
  }

  private async setKolvaneVersion(): Promise<void> {
    const license = await this.licenses.fetchOne();
    if (license) this.kolvaneVersionNumber = license.kolvaneVersion;
  }

  private async removeAllData(): Promise<void> {
    try {
      // First, so that no interruption leaves an empty database that only asks for changes.
      await this.storage.setFullSyncNextTime(true);
      await this.emptyTables();
    } catch (error) {
      this.alert.showError(this.translate.instant('Settings.ClearDataFailed'));
      throw error;
    }
    this.globalSettings.reset();
    this.tokens.clearUnitTokens();
    this.api.applyAPItoUrl = undefined;
    // The data is gone: none of these may keep the others from following.
    void this.storage.setOpenBefore(false);
    void this.storage.setUsePelmoraAPI(null);
    void this.jobLists.addUnsyncedDummyJobList();
    await this.navigation.NavigateMain('root');
  }

  /** All tables or none: half of the user's data would be worse than either. */
  private async emptyTables(): Promise<void> {
    const tables = BaseDatabaseEntity.connection.entityMetadatas
      .map(({ tableName }) => tableName)
      .filter((tableName) => tableName !== KEPT_TABLE);
    await this.setForeignKeyCheckEnabled(false);
    try {
      await runBatch(
        BaseDatabaseEntity.connection,
        tables.map((tableName) => ({ sql: `DELETE FROM "${tableName}"` })),
      );
    } finally {
      await this.setForeignKeyCheckEnabled(true);
    }
  }
}
