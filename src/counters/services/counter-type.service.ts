/*
 * Joins the stored and the remote side of counter types and finds a type by its number, which
 * `CounterService` uses to link received counters.
 */
import { Injectable, inject } from '@angular/core';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { CounterTypeEntity } from '../model/counter-type.entity';
import { CounterTypeApiService } from './counter-type-api.service';
import { CounterTypeDatabaseService } from './counter-type-database.service';

@Injectable({ providedIn: 'root' })
export class CounterTypeService extends BusinessBaseService<CounterTypeEntity> {
  protected readonly databaseService = inject(CounterTypeDatabaseService);
  protected readonly apiService = inject(CounterTypeApiService);

  /** Units number their types each for itself: that of `unitGuid` comes before another unit's. */
  async getByCounterTypeNo(
    counterTypeNo: string,
    unitGuid?: string | null,
  ): Promise<CounterTypeEntity | undefined> {
    const types = await this.databaseService.getAll({ where: { counterTypeNo } });
    // If units A and B both have a type `H`, asking for A gives A's. If only B has one, that is
    // returned, and without any match the result is undefined.
    return types.find((type) => type.unitGuid === unitGuid) ?? types[0];
  }
}
