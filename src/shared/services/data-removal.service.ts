import { Injectable, inject } from '@angular/core';
import { AlertController } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { JobListService } from '@/job/Job/services/job-list.service';
import { PelmoraApiService } from '@/shared/api/pelmora-api.service';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { TokenService } from '@/shared/user/services/token.service';
import { runBatch } from '@/tools/database/batch';
import { NavigationService } from '@/tools/navigation.service';
import { AlertService } from './alert.service';
import { BaseDatabaseEntity } from './base-database-entity.service';
import { EnvironmentService } from './environment.service';
import { GlobalSettingsBase } from './global-settings.base';
import { LocalStorageService } from './local-storage.service';

/** The connection to the server outlives the user's data. */
const KEPT_TABLE = 'databaseSettings';

/** Brings the device back to where it was before its first synchronization. */
@Injectable({ providedIn: 'root' })
export class DataRemovalService {
  private readonly environment = inject(EnvironmentService);
  private readonly alerts = inject(AlertController);
  private readonly alert = inject(AlertService);
  private readonly translate = inject(TranslateService);
  private readonly storage = inject(LocalStorageService);
  private readonly navigation = inject(NavigationService);
  private readonly jobLists = inject(JobListService);
  private readonly globalSettings = inject(GlobalSettingsBase);
  private readonly tokens = inject(TokenService);
  private readonly api = inject(PelmoraApiService);
  private readonly changes = inject(ChangesService);

  /** Ends when the question is on the screen, not when the user has answered it. */
  async clearData(): Promise<void> {
    const isWorkLost = await this.changes.hasPendingChanges();
    const alert = await this.alerts.create({
      header: this.translate.instant('Settings.ClearData'),
      subHeader: isWorkLost
        ? (this.translate.instant('AlertMessage.UnsynchronizedData') as string)
        : undefined,
      message: this.translate.instant('Settings.ClearDataMessage'),
      buttons: [
        { text: this.translate.instant('General.Cancel'), role: 'cancel' },
        { text: this.translate.instant('General.Yes'), handler: () => void this.removeAllData() },
      ],
    });
    await alert.present();
  }

  /** Everything that came from the server or was to go there. Foreign keys must not be checked meanwhile. */
  async emptyDevice(): Promise<void> {
    // First, so that no interruption leaves an empty database that only asks for changes.
    await this.storage.setFullSyncNextTime(true);
    const tables = BaseDatabaseEntity.connection.entityMetadatas
      .map(({ tableName }) => tableName)
      .filter((tableName) => tableName !== KEPT_TABLE);
    // All tables or none: half of the user's data would be worse than either.
    await runBatch(
      BaseDatabaseEntity.connection,
      tables.map((tableName) => ({ sql: `DELETE FROM "${tableName}"` })),
    );
    this.globalSettings.reset();
    // The data is gone: this may not keep the rest from following.
    void this.jobLists.addUnsyncedDummyJobList();
  }

  private async removeAllData(): Promise<void> {
    try {
      await this.environment.setForeignKeyCheckEnabled(false);
      await this.emptyDevice().finally(() => this.environment.setForeignKeyCheckEnabled(true));
    } catch (error) {
      this.alert.showError(this.translate.instant('Settings.ClearDataFailed'));
      throw error;
    }
    this.tokens.clearUnitTokens();
    this.api.applyAPItoUrl = undefined;
    void this.storage.setOpenBefore(false);
    void this.storage.setUsePelmoraAPI(null);
    await this.navigation.NavigateMain('root');
  }
}
