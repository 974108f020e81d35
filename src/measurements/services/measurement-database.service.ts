import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { allOf, type SqlCondition } from '@/tools/database/sql';
import { hasCode } from '@/tools/database/text-search';
import { MeasurementEntity } from '../model/measurement.entity';

@Injectable({ providedIn: 'root' })
export class MeasurementDatabaseService extends BaseDatabaseEntity<MeasurementEntity> {
  readonly dbTableName = 'measurement';
  readonly newAble = MeasurementEntity;

  protected override selectHits(text: string, condition?: SqlCondition, isQr = false) {
    const number = 'measurement.measurementNo';
    const found = isQr
      ? hasCode(text, [number], 'ms', ['measurement.guid', number])
      : this.hasText(['name', 'measurementNo'], text);
    return this.selectFullyPopulatedData(allOf(found, condition)).orderBy(number);
  }
}
