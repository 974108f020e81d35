import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { getDecimalSeparator, parseNumber } from '@/tools/number-helper';
import { format } from '@/tools/texts';
import { AlertService } from './alert.service';

/** Reads what the user typed into a number field when he is done with it. */
@Injectable({ providedIn: 'root' })
export class TypedNumberService {
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);

  /** Nothing where it is no number; the user then reads how one is written. */
  read(typed: string): number | undefined {
    const value = parseNumber(typed);
    if (value === undefined) this.refuse();
    return value;
  }

  refuse(): void {
    const text = this.translate.instant('General.DecimalFormat') as string;
    this.alerts.showError(format(text, [getDecimalSeparator()]));
  }
}
