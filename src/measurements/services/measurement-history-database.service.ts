import { Injectable } from '@angular/core';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { getBooleanWhereClause, where } from '@/tools/database/sql';
import { MeasurementHistoryEntity } from '../model/measurement-history.entity';

/** Readings that the server does not have yet. */
@Injectable({ providedIn: 'root' })
export class MeasurementHistoryDatabaseService extends BaseDatabaseEntity<MeasurementHistoryEntity> {
  readonly dbTableName = 'measurementHistory';
  readonly newAble = MeasurementHistoryEntity;

  /** A measurement's readings, the one entered last first. */
  getSavedReadings(measurementGuid: string): Promise<MeasurementHistoryEntity[]> {
    const isOwn = getBooleanWhereClause(true, 'measurementHistory.createdOnClient');
    const condition = where(`measurementHistory.measurementGuid = :measurementGuid AND ${isOwn}`, {
      measurementGuid,
    });
    return this.selectFullyPopulatedData(condition)
      .orderBy('measurementHistory.createTimeStamp', 'DESC')
      .getMany();
  }

  /** Of all measurements and units, as they were entered. */
  getMeasurementsToSubmit(): Promise<MeasurementHistoryEntity[]> {
    return this.fetch(this.hasPendingChange(), 'measurementHistory.createTimeStamp');
  }
}
