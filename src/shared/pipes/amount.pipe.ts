import { Pipe, type PipeTransform } from '@angular/core';

/** A rate or cost as the server sends it. */
interface Amount {
  value?: number | null;
  currencyNo?: string | null;
}

/** Such as "12.5 EUR"; nothing where there is no amount. */
@Pipe({ name: 'amount' })
export class AmountFormatPipe implements PipeTransform {
  transform(amount: Amount | null | undefined): string {
    if (!amount?.value) return '';
    return [amount.value, amount.currencyNo].filter(Boolean).join(' ');
  }
}
