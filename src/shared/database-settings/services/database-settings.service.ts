import { Injectable, inject } from '@angular/core';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import { DatabaseSettingsEntity } from '../model/database-settings.entity';
import { DatabaseSettingsDatabaseService } from './database-settings-database.service';

@Injectable({ providedIn: 'root' })
export class DatabaseSettingsService extends LocalBusinessService<DatabaseSettingsEntity> {
  protected readonly databaseService = inject(DatabaseSettingsDatabaseService);

  /** Without a stored connection it is an empty record: one without a `guid`. */
  async getFirstDbSetting(): Promise<DatabaseSettingsEntity> {
    return (await this.databaseService.fetchOne()) ?? new DatabaseSettingsEntity();
  }
}
