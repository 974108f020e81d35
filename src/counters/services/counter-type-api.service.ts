/*
 * Sets up the shared API service for counter types with the `CounterTypes` controller, the key of
 * the entity's name and the columns for searching.
 */
import { Injectable } from '@angular/core';
import { ApiBaseService } from '@/shared/api/api-base.service';
import type { CounterTypeEntity } from '../model/counter-type.entity';

@Injectable({ providedIn: 'root' })
export class CounterTypeApiService extends ApiBaseService<CounterTypeEntity> {
  protected readonly apiControllerName = 'CounterTypes';
  protected readonly entityNameKey = 'Counter.CounterType';
  protected readonly searchColumnsForEntity = [
    'counterTypeNo',
    'name',
    'measuringUnit',
    'maxEventsPerDay',
    'percentageAcceptableDeviation',
    'trendDays',
  ];
}
