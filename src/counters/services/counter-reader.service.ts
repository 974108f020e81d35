/*
 * Checks a new reading of a counter and turns the verdict into a reason with a translated message.
 * A caller asks for an error first and, if there is none, for a warning. The rules themselves are
 * in `reading-rules`; this service supplies the reading to compare with, today's date and the
 * words.
 */
import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { writeNumber } from '@/tools/number-helper';
import { CounterHistoryEntity } from '../model/counter-history.entity';
import type { CounterReadingError, CounterReadingWarning } from '../model/counter-reading-result';
import type { CounterEntity } from '../model/counter.entity';
import { CounterService } from './counter.service';
import { findError, findLatest, findWarning, type Finding, type Reading } from './reading-rules';

/** What a form tells of a counter whose reading it asks for, so that a reading can be checked without the server. */
export interface CounterFormInfo {
  CounterNo?: string | null;
  LastReadingValue?: number | string | null;
  LastReadingDate?: Date | string | null;
  CounterMax?: number | null;
}

/** Judges new readings of counters. */
@Injectable({ providedIn: 'root' })
export class CounterReaderService {
  private readonly counters = inject(CounterService);
  private readonly translate = inject(TranslateService);

  async validateNewReading(counter: CounterEntity, reading: Reading): Promise<CounterReadingError> {
    const last = await this.getLatestReading(counter);
    return this.validateNewReadingByValues(reading, last, counter.maxValue);
  }

  async validateNewReadingByCounterFormInfo(
    info: CounterFormInfo,
    value: Reading['value'],
    valueDate: Reading['valueDate'],
  ): Promise<CounterReadingError> {
    // The form's own values stand in for the stored ones, so neither the database nor the counter
    // is read here.
    const last = { value: info.LastReadingValue, valueDate: info.LastReadingDate };
    return this.validateNewReadingByValues({ value, valueDate }, last, info.CounterMax);
  }

  async validateNewReadingByValues(
    reading: Reading,
    last: Reading | undefined,
    maximum: number | null | undefined,
  ): Promise<CounterReadingError> {
    return this.describe(findError(reading, last, maximum, this.getToday()));
  }

  /** Only for a reading without an error. */
  async getWarningForNewReading(
    counter: CounterEntity,
    reading: Reading,
  ): Promise<CounterReadingWarning> {
    const last = await this.getLatestReading(counter);
    return this.describe({ reason: findWarning(counter, reading, last) });
  }

  /** The server's, or one that waits to be sent. */
  async getLatestReading(counter: CounterEntity): Promise<CounterHistoryEntity | undefined> {
    const readings = await this.counters.getSavedReadings(counter);
    // Saving copies the newest reading to the counter, so this entry may repeat one from the list.
    // Without a date it cannot be placed in time and is left out. The entity serves the comparison
    // and is not stored here.
    if (counter.latestReadingDate) {
      const { latestReading: value, latestReadingDate: valueDate } = counter;
      readings.push(Object.assign(new CounterHistoryEntity(), { value, valueDate }));
    }
    return findLatest(readings);
  }

  /** The only clock by which readings are judged. */
  getToday(): Date {
    return new Date();
  }

  private describe<Reason extends string>({ reason, detail = '' }: Finding<Reason>) {
    if (reason === 'AllOk') return { reason };
    const shown = typeof detail === 'number' ? writeNumber(detail) : detail;
    // The reason doubles as the translation key: `MissingReadingValue` looks up
    // `Counter.MissingReadingValue`, so a new reason needs a text of that name. The detail follows
    // directly, and any space before it must come from the translation.
    return { reason, message: `${this.translate.instant(`Counter.${reason}`)}${shown}` };
  }
}
