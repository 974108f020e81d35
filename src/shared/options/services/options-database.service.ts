import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { OptionsEntity } from '../model/options.entity';

@Injectable({ providedIn: 'root' })
export class OptionsDatabaseService extends BaseDatabaseEntity<OptionsEntity> {
  readonly dbTableName = 'options';
  readonly newAble = OptionsEntity;
}
