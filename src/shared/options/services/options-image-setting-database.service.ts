import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { OptionsImageSettingEntity } from '../model/options-image-setting.entity';

@Injectable({ providedIn: 'root' })
export class OptionsImageSettingDatabaseService extends BaseDatabaseEntity<OptionsImageSettingEntity> {
  readonly dbTableName = 'optionsImageSetting';
  readonly newAble = OptionsImageSettingEntity;
}
