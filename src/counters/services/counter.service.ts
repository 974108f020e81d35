import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { ErrorSeverity } from '@/shared/model/types';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { SqlStatement } from '@/tools/database/sql';
import type { CounterHistoryEntity } from '../model/counter-history.entity';
import type { CounterEntity } from '../model/counter.entity';
import { CounterApiService } from './counter-api.service';
import { CounterDatabaseService } from './counter-database.service';
import { CounterHistoryDatabaseService } from './counter-history-database.service';
import { CounterTypeService } from './counter-type.service';

/** A counter as it comes: it names its type by the number. */
type ReceivedCounter = CounterEntity & { counterTypeNo?: string | null };

@Injectable({ providedIn: 'root' })
export class CounterService extends BusinessBaseService<CounterEntity> {
  protected readonly databaseService = inject(CounterDatabaseService);
  protected readonly apiService = inject(CounterApiService);
  private readonly readings = inject(CounterHistoryDatabaseService);
  private readonly types = inject(CounterTypeService);
  private readonly translate = inject(TranslateService);

  /** What the server does not have yet, the reading entered last first. */
  getSavedReadings({ guid }: CounterEntity): Promise<CounterHistoryEntity[]> {
    return this.readings.getSavedReadings(guid);
  }

  protected override async storeReceived(
    counters: ReceivedCounter[],
    removeOld: SqlStatement[],
  ): Promise<void> {
    const typeGuids = new Map<string, string>();
    for (const counter of counters) {
      counter.latestReadingFromAPI = counter.latestReading;
      counter.latestReadingDateFromAPI = counter.latestReadingDate;
      counter.latestReadingRemarkFromAPI = counter.latestReadingRemark;
      // The type of a deleted counter may be gone as well.
      if (counter.deleted || !counter.counterTypeNo) continue;
      const key = JSON.stringify([counter.unitGuid, counter.counterTypeNo]);
      if (!typeGuids.has(key)) typeGuids.set(key, await this.findTypeGuid(counter));
      counter.counterTypeGuid = typeGuids.get(key);
    }
    return super.storeReceived(counters, removeOld);
  }

  private async findTypeGuid({ counterNo, counterTypeNo, unitGuid }: ReceivedCounter) {
    const type = await this.types.getByCounterTypeNo(counterTypeNo!, unitGuid);
    if (type) return type.guid;
    const names = { counterNo, counterTypeNo };
    const message = this.translate.instant('Counter.TypeMissing', names) as string;
    throw new BaseError(message, ErrorSeverity.Error);
  }
}
