import { inject, Injectable } from '@angular/core';
import type { ReadingErrorReason } from '@/counters/model/counter-reading-result';
import {
  type CounterFormInfo,
  CounterReaderService,
} from '@/counters/services/counter-reader.service';
import { tellChanged } from '@/tools/changes';
import { equalsText } from '@/tools/texts';
import { groupBy } from '@/tools/values';
import type { KolvaneFormField } from '../model/kolvane-form-field';
import type { KolvaneFormObject } from '../model/kolvane-form-object';

/** Every other reason concerns the reading's value. */
const CONCERNS_DATE: readonly ReadingErrorReason[] = [
  'ReadingBeforeLastReading',
  'ReadingLaterThanToday',
];

/** Counter readings that are entered in a form. They are judged by what the form itself tells of the counter. */
@Injectable({ providedIn: 'root' })
export class CounterFormService {
  private readonly reader = inject(CounterReaderService);

  getCounterFields(formObject: KolvaneFormObject | null | undefined): KolvaneFormField[] {
    return (formObject?.Fields ?? []).filter(({ Tag }) => Tag?.startsWith('Counter'));
  }

  getCounterFormInfo(
    formObject: KolvaneFormObject | null | undefined,
    counterNo: string | null | undefined,
  ): CounterFormInfo | undefined {
    return formObject?.CounterFormInfos?.find(({ CounterNo }) => equalsText(CounterNo, counterNo));
  }

  clearCounterErrors(formObject: KolvaneFormObject | null | undefined): void {
    for (const field of this.getCounterFields(formObject)) {
      mark(field, { IsBroken: false, ErrorMessage: '' });
    }
  }

  /** Marks the fields of readings that cannot be right, and answers whether there were any. */
  async isCounterFieldsBroken(formObject: KolvaneFormObject | null | undefined): Promise<boolean> {
    let isBroken = false;
    const counters = groupBy(this.getCounterFields(formObject), 'CounterNo');
    for (const [counterNo, fields] of counters) {
      const info = this.getCounterFormInfo(formObject, counterNo);
      const value = fields.find(({ Tag }) => Tag === 'CounterReadingValue');
      const date = fields.find(({ Tag }) => Tag === 'CounterReadingDate');
      if (!info) continue;
      const { reason, message } = await this.reader.validateNewReadingByCounterFormInfo(
        info,
        value?.Value as string | number | null,
        date?.Value as string | null,
      );
      const broken = CONCERNS_DATE.includes(reason) ? date : value;
      if (reason === 'AllOk' || !broken) continue;
      mark(broken, { IsBroken: true, ErrorMessage: message ?? '' });
      isBroken = true;
    }
    return isBroken;
  }
}

function mark(
  field: KolvaneFormField,
  state: Pick<KolvaneFormField, 'IsBroken' | 'ErrorMessage'>,
): void {
  Object.assign(field, state);
  tellChanged(field);
}
