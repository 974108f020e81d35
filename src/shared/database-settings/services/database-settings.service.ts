import { Injectable, inject } from '@angular/core';
import { DatabaseSettingsEntity } from '../model/database-settings.entity';
import { DatabaseSettingsDatabaseService } from './database-settings-database.service';

@Injectable({ providedIn: 'root' })
export class DatabaseSettingsService {
  private readonly databaseService = inject(DatabaseSettingsDatabaseService);

  /** Without a stored connection it is an empty record: one without a `guid`. */
  async getFirstDbSetting(): Promise<DatabaseSettingsEntity> {
    return (await this.databaseService.fetchOne()) ?? new DatabaseSettingsEntity();
  }

  databaseServiceExposed() {
    return this.databaseService;
  }
}
