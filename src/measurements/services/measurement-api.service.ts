import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { MeasurementHistoryEntity } from '../model/measurement-history.entity';
import type { MeasurementEntity } from '../model/measurement.entity';

@Injectable({ providedIn: 'root' })
export class MeasurementApiService extends ApiBaseService<MeasurementEntity> {
  protected readonly apiControllerName = 'Measurements';
  protected readonly entityNameKey = 'Measurement.Measurement';
  protected readonly searchColumnsForEntity = [
    'MeasurementNo',
    'Name',
    'Description',
    'Remarks',
    'UnitOfMeasurement',
    'LatestReading',
    'LatestReadingDate',
    'LatestReadingPeriod',
    'LatestReadingRemark',
    'MeasurementTypeFormat',
    'MeasurementTypeReadingPeriodMandatory',
  ];

  postAppSubmit(reading: MeasurementHistoryEntity, unitNo?: string | null): Promise<unknown> {
    return this.submit('Measurements/appSubmit', reading, unitNo);
  }
}
