/*
 * Manages counters and the readings entered for them until the server has taken them. A reading is
 * initialized, then saved along with a pending change, and leaves the device when it is deleted,
 * discarded or accepted. Saving, deleting and accepting each run as one batch that also adjusts
 * the counter, either the reading it shows or the columns that hold the server's. Received
 * counters pass through `storeReceived`, which fills those columns and links the type before the
 * base class stores them.
 */
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import type { ChangeOwner, WorkEntry } from '@/shared/changeLog/model/change-owner';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { SubmitService } from '@/shared/changeLog/services/submit.service';
import { BusinessBaseService } from '@/shared/services/business-base.service';
import type { SqlStatement } from '@/tools/database/sql';
import { getNewDateToday, startOfToday } from '@/tools/date-helpers';
import { newGuid } from '@/tools/guid';
import { parseNumber } from '@/tools/number-helper';
import { CounterHistoryEntity } from '../model/counter-history.entity';
import type { CounterEntity } from '../model/counter.entity';
import { CounterApiService } from './counter-api.service';
import { CounterDatabaseService } from './counter-database.service';
import { CounterHistoryDatabaseService } from './counter-history-database.service';
import { CounterTypeService } from './counter-type.service';
import { calculateExpectedValue } from './reading-rules';

/** A counter as it comes: it names its type by the number. */
type ReceivedCounter = CounterEntity & { counterTypeNo?: string | null };

@Injectable({ providedIn: 'root' })
export class CounterService extends BusinessBaseService<CounterEntity> implements ChangeOwner {
  protected readonly databaseService = inject(CounterDatabaseService);
  protected readonly apiService = inject(CounterApiService);
  private readonly readings = inject(CounterHistoryDatabaseService);
  private readonly types = inject(CounterTypeService);
  private readonly changeLog = inject(ChangeLogService);
  private readonly submits = inject(SubmitService);
  private readonly translate = inject(TranslateService);

  /** What the server does not have yet, the reading entered last first. */
  getSavedReadings({ guid }: CounterEntity): Promise<CounterHistoryEntity[]> {
    return this.readings.getSavedReadings(guid);
  }

  /** Of all counters and units. */
  getCounterHistoriesToSubmit(): Promise<CounterHistoryEntity[]> {
    return this.readings.getCountersToSubmit();
  }

  calculateExpectedValue(
    counter: CounterEntity | null | undefined,
    date = new Date(),
  ): number | undefined {
    return calculateExpectedValue(counter, date);
  }

  /** Nothing is stored yet. `valueDate` is a day as records hold it; today when left out. */
  initializeNewReading(counter: CounterEntity, valueDate?: string | null): CounterHistoryEntity {
    // The guid is fixed here, so that the pending change can refer to the reading and saving the
    // same object again replaces it.
    return Object.assign(new CounterHistoryEntity(), {
      guid: newGuid(),
      counter,
      counterGuid: counter.guid,
      counterNo: counter.counterNo,
      unitGuid: counter.unitGuid,
      createdOnClient: true,
      createTimeStamp: getNewDateToday().toISOString(),
      valueDate: valueDate ?? startOfToday(),
    });
  }

  /** The value may be the text that was typed. */
  async saveReading(reading: CounterHistoryEntity): Promise<void> {
    // The number is written back to the object, so typed `12,5` becomes 12.5 for the caller, the
    // table and the change log alike.
    reading.value = parseNumber(reading.value);
    // The search for a counter's newest reading considers only rows with this flag; without it the
    // reading would be stored but not shown.
    reading.createdOnClient = true;
    // If the change cannot be logged, the reading is not kept either. The counter's statement
    // comes last because it selects from `counterHistory` and must find the new row.
    await this.readings.batch([
      ...this.readings.upsertStatements([reading]),
      ...this.changeLog.changeStatements({
        objectGuid: reading.guid,
        displayName: reading.counterNo,
        changeType: 'Counter',
        primaryReferenceGuid: reading.counterGuid,
        changeValue: reading.value,
      }),
      this.databaseService.latestReadingStatement(reading.counterGuid),
    ]);
  }

  /** The reading and its pending change go; the counter shows what it showed before. */
  async deleteReading({
    guid,
    counterGuid,
  }: Pick<CounterHistoryEntity, 'guid' | 'counterGuid'>): Promise<void> {
    // The counter's statement has to follow the deletion, or it would pick the reading that is
    // about to go.
    await this.readings.batch([
      ...this.changeLog.forgetStatements(guid),
      this.readings.deleteStatement(guid),
      this.databaseService.latestReadingStatement(counterGuid),
    ]);
  }

  async describe({ objectGuid }: ChangeLogEntity): Promise<WorkEntry[]> {
    // A change refers to its reading by `objectGuid`, as set in `saveReading`. If the reading is
    // no longer stored, there are no entries.
    const reading = await this.readings.getByGuid(objectGuid);
    return reading ? [{ day: reading.valueDate, amount: reading.value, text: reading.remark }] : [];
  }

  /**
   * The change alone is enough here: `saveReading` put the guid of the counter into
   * `primaryReferenceGuid`, so the reading need not be loaded.
   */
  discard(change: ChangeLogEntity): Promise<void> {
    return this.changeLog.discard(
      change,
      this.readings.deleteStatement(change.objectGuid),
      this.databaseService.latestReadingStatement(change.primaryReferenceGuid),
    );
  }

  /** Each under its own unit, whichever is selected. */
  async submitCounterHistories(): Promise<void> {
    const getReadings = () => this.getCounterHistoriesToSubmit();
    const send = async (reading: CounterHistoryEntity, changes: ChangeLogEntity[]) => {
      // The server comes first. If the unit is refused or the post fails, the batch below is not
      // reached and the reading stays stored with its change.
      await this.apiService.postReading(reading, this.submits.requireUnit(reading.unit));
      // The row goes, so its values move to the server's columns, unless those hold a later date.
      // If the server's value was 0 of 1 January and 20 of 3 January is accepted, they now hold
      // 20, and a later recalculation still finds it.
      await this.readings.batch([
        this.readings.deleteStatement(reading.guid),
        this.databaseService.acceptedReadingStatement(reading),
        ...this.changeLog.sentStatements(changes),
      ]);
    };
    await this.submits.submitChanged(['Counter'], getReadings, send, 'counterGuid');
  }

  protected override async storeReceived(
    counters: ReceivedCounter[],
    removeOld: SqlStatement[],
  ): Promise<void> {
    const typeGuids = new Map<string, string | undefined>();
    for (const counter of counters) {
      // The copy must precede the storing, whose last statement weighs these columns against
      // unsent readings. Without it, a counter with such a reading would be compared with the
      // server's previous value.
      counter.latestReadingFromAPI = counter.latestReading;
      counter.latestReadingDateFromAPI = counter.latestReadingDate;
      counter.latestReadingRemarkFromAPI = counter.latestReadingRemark;
      // The type of a deleted counter may be gone as well.
      if (counter.deleted || !counter.counterTypeNo) continue;
      // JSON keeps the two parts apart. Simply joined, unit `a1` with number `2` and unit `a` with
      // number `12` would both give `a12`.
      const key = JSON.stringify([counter.unitGuid, counter.counterTypeNo]);
      // `has` is asked rather than `get` because undefined is remembered too: a missing type is
      // looked up and reported once per unit and number, not for each counter.
      if (!typeGuids.has(key)) typeGuids.set(key, await this.findTypeGuid(counter));
      counter.counterTypeGuid = typeGuids.get(key);
    }
    return super.storeReceived(counters, removeOld);
  }

  /** A counter can be read without its type, which only adds a unit and some warnings. */
  private async findTypeGuid({ counterNo, counterTypeNo, unitGuid }: ReceivedCounter) {
    // The lookup reads the device's own table, so types must be stored before the counters that
    // name them.
    const type = await this.types.getByCounterTypeNo(counterTypeNo!, unitGuid);
    if (type) return type.guid;
    const names = { counterNo, counterTypeNo };
    // The gap is noted with the number of the first counter that met it, and storing goes on.
    this.damage.add(this.translate.instant('Counter.TypeMissing', names) as string);
    return undefined;
  }
}
