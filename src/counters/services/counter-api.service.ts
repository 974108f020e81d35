/*
 * Ties the shared API service to the `Counters` controller and adds the call that sends one
 * entered reading.
 */
import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { CounterHistoryEntity } from '../model/counter-history.entity';
import type { CounterEntity } from '../model/counter.entity';

@Injectable({ providedIn: 'root' })
export class CounterApiService extends ApiBaseService<CounterEntity> {
  protected readonly apiControllerName = 'Counters';
  protected readonly entityNameKey = 'Counter.Counter';
  protected readonly searchColumnsForEntity = [
    'CounterNo',
    'Name',
    'maxValue',
    'Order',
    'LatestReading',
    'LatestReadingDate',
    'LatestReadingRemark',
    'AverageChangePerDay',
    'CounterTypeNo',
  ];

  /**
   * `unitNo` comes from the reading's own unit. The promise must reject on failure, because the
   * caller removes the stored reading as soon as it resolves.
   */
  postReading(reading: CounterHistoryEntity, unitNo?: string | null): Promise<unknown> {
    return this.submit('Counters/appSubmit', reading, unitNo);
  }
}
