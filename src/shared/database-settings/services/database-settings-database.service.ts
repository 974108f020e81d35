import { Injectable, inject } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { KeptSettings } from '@/shared/services/kept-settings';
import type { SqlCondition } from '@/tools/database/sql';
import { ProtectedStore } from '@/tools/device/protected-store';
import { isNullOrEmpty, isNullOrUndefined } from '@/tools/values';
import { DatabaseSettingsEntity } from '../model/database-settings.entity';

const PASSWORD_ENTRY = 'serverPassword';

/** The record carries the password, the table does not: it lives in the device's protected store. */
@Injectable({ providedIn: 'root' })
export class DatabaseSettingsDatabaseService extends BaseDatabaseEntity<DatabaseSettingsEntity> {
  readonly dbTableName = 'databaseSettings';
  readonly newAble = DatabaseSettingsEntity;

  private readonly protectedStore = inject(ProtectedStore);
  private readonly keptSettings = inject(KeptSettings);

  override async fetchOne(condition?: SqlCondition): Promise<DatabaseSettingsEntity | undefined> {
    const stored = await super.fetchOne(condition);
    if (!stored) return undefined;
    if (isNullOrEmpty(stored.password)) {
      stored.password = (await this.protectedStore.get(PASSWORD_ENTRY)) ?? '';
    } else {
      // Older versions of the app kept it in the table.
      await this.updateOrInsertEntity(stored);
    }
    return stored;
  }

  override async updateOrInsertEntity(
    record: DatabaseSettingsEntity,
  ): Promise<DatabaseSettingsEntity> {
    if (!isNullOrUndefined(record.password)) {
      await this.protectedStore.set(PASSWORD_ENTRY, record.password);
    }
    const row = Object.assign(new DatabaseSettingsEntity(), record, { password: '' });
    await super.updateOrInsertEntity(row);
    this.keptSettings.reset();
    return record;
  }
}
