import { Injectable } from '@angular/core';
import { ReadingDatabaseService } from '@/shared/services/reading-database.service';
import { MeasurementHistoryEntity } from '../model/measurement-history.entity';

@Injectable({ providedIn: 'root' })
export class MeasurementHistoryDatabaseService extends ReadingDatabaseService<MeasurementHistoryEntity> {
  readonly dbTableName = 'measurementHistory';
  readonly newAble = MeasurementHistoryEntity;
  protected readonly ownerColumn = 'measurementGuid';

  getMeasurementsToSubmit(): Promise<MeasurementHistoryEntity[]> {
    return this.getReadingsToSubmit();
  }
}
