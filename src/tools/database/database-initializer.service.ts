import { ErrorHandler, Injectable, inject } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { toErrorText } from '@/errors/error-text';
import { JobListService } from '@/job/Job/services/job-list.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { hideSplashScreen } from '../device/splash-screen';
import { openBrowserDatabase, openDeviceDatabase } from './connections';
import { createMissingIndexes, createMissingSchema, heedRequiredColumns } from './schema';
import { UpgradeService } from './upgrade.service';

const REPAIRS_AFTER = 500;

/** Opens the local database once per start and brings it up to the current schema. */
@Injectable({ providedIn: 'root' })
export class DatabaseInitializerService {
  private readonly errorHandler = inject(ErrorHandler);
  private readonly jobLists = inject(JobListService);
  private readonly upgrades = inject(UpgradeService);

  async initializeORM(): Promise<void> {
    const connection = await (Capacitor.isNativePlatform()
      ? openDeviceDatabase()
      : openBrowserDatabase());
    BaseDatabaseEntity.connection = connection;
    await createMissingSchema(connection);
    await this.attempt(() => connection.runMigrations({ transaction: 'none' }));
    await this.attempt(() => createMissingIndexes(connection));
    await this.attempt(() => heedRequiredColumns(connection));
    BaseDatabaseEntity.connectionEventEmitter.next(BaseDatabaseEntity.connectionEventDone);
    // The user has asked for none of it, and reads nothing when it fails.
    const report = (error: unknown) => this.errorHandler.handleError(error);
    setTimeout(() => void this.repairStoredRows().catch(report), REPAIRS_AFTER);
  }

  /** The app runs on with the schema as it is; what failed is tried again at the next start. */
  private async attempt(upgrade: () => Promise<unknown>): Promise<void> {
    try {
      await upgrade();
    } catch (error) {
      // The alert holds up everything, so nothing may cover it.
      await hideSplashScreen().catch(() => undefined);
      alert(toErrorText(error));
    }
  }

  private async repairStoredRows(): Promise<void> {
    await this.jobLists.addUnsyncedDummyJobList();
    await this.upgrades.updateImagePaths();
  }
}
