import { Injectable, inject } from '@angular/core';
import { LocalBusinessService } from '@/shared/services/business-base.service';
import type { OptionsImageSettingEntity } from '../model/options-image-setting.entity';
import { OptionsImageSettingDatabaseService } from './options-image-setting-database.service';

@Injectable({ providedIn: 'root' })
export class OptionsImageSettingService extends LocalBusinessService<OptionsImageSettingEntity> {
  protected readonly databaseService = inject(OptionsImageSettingDatabaseService);
}
