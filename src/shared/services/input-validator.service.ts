import { Injectable } from '@angular/core';
import { getDecimalSeparator } from '@/tools/number-helper';

/** Behind every field in which the user types a decimal number. */
@Injectable({ providedIn: 'root' })
export class InputValidatorService {
  readonly decimal = /^-?(?:\d*[.,])?\d*$/;
  readonly decimalPositiveOnly = /^(?:\d*[.,])?\d*$/;

  isValidDecimal(value: string | number | null | undefined, allowNegative = false): boolean {
    const text = String(value ?? '');
    return text !== '' && this.getDecimalPattern(allowNegative).test(text);
  }

  getDecimalPattern(allowNegative = false): RegExp {
    return allowNegative ? this.decimal : this.decimalPositiveOnly;
  }

  getDecimalSeparator(): ',' | '.' {
    return getDecimalSeparator();
  }

  /**
   * For `(keypress)`: keeps out of the field what cannot belong to a decimal number. Both signs pass,
   * whatever the device's language: without its comma, 12,5 would become 125.
   */
  onlyAllowNumbers(event: KeyboardEvent, allowDash = false): void {
    const character = typedCharacter(event);
    const allowed = /^[\d.,]$/.test(character) || (allowDash && character === '-');
    if (character !== '' && !allowed) {
      event.preventDefault();
    }
  }
}

/** Older web views tell the character only by its code. */
function typedCharacter({ key, charCode }: KeyboardEvent) {
  if (charCode) return String.fromCharCode(charCode);
  return key?.length === 1 || key === 'Enter' ? key : '';
}
