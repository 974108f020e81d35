import { Injectable, inject } from '@angular/core';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import { KeptSettings } from '@/shared/services/kept-settings';
import { DatabaseSettingsEntity } from '../model/database-settings.entity';
import { DatabaseSettingsDatabaseService } from './database-settings-database.service';

@Injectable({ providedIn: 'root' })
export class DatabaseSettingsService extends LocalBusinessService<DatabaseSettingsEntity> {
  protected readonly databaseService = inject(DatabaseSettingsDatabaseService);
  private readonly keptSettings = inject(KeptSettings);

  /** It counts in place of the stored connection, and is gone with the app. */
  private tried?: DatabaseSettingsEntity;

  get isTrying(): boolean {
    return this.tried !== undefined;
  }

  /** The connection in use. Without one it is an empty record: one without a `guid`. */
  async getFirstDbSetting(): Promise<DatabaseSettingsEntity> {
    if (this.tried) return { ...this.tried };
    return (await this.databaseService.fetchOne()) ?? new DatabaseSettingsEntity();
  }

  try(connection?: DatabaseSettingsEntity): void {
    this.tried = connection;
    this.keptSettings.reset();
  }

  async store(connection: DatabaseSettingsEntity): Promise<void> {
    await this.databaseService.updateOrInsertEntity(connection);
    this.try(undefined);
  }
}
