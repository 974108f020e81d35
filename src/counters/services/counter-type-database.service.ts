/*
 * Binds the shared database service to the `counterType` table and to `CounterTypeEntity` as the
 * class of its rows.
 */
import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { CounterTypeEntity } from '../model/counter-type.entity';

@Injectable({ providedIn: 'root' })
export class CounterTypeDatabaseService extends BaseDatabaseEntity<CounterTypeEntity> {
  readonly dbTableName = 'counterType';
  readonly newAble = CounterTypeEntity;
}
