import { Injectable } from '@angular/core';

const COMMA_LANGUAGES = ['da-DK', 'el-GR', 'es-ES'];

/** Behind every field in which the user types a decimal number. */
@Injectable({ providedIn: 'root' })
export class InputValidatorService {
  readonly decimal = /^-?(?:\d*[.,])?\d*$/;
  readonly decimalPositiveOnly = /^(?:\d*[.,])?\d*$/;

  private readonly language = navigator.language;

  isValidDecimal(value: string | number | null | undefined, allowNegative = false): boolean {
    const text = String(value ?? '');
    return text !== '' && this.getDecimalPattern(allowNegative).test(text);
  }

  getDecimalPattern(allowNegative = false): RegExp {
    return allowNegative ? this.decimal : this.decimalPositiveOnly;
  }

  getDecimalSeparator(): ',' | '.' {
    return COMMA_LANGUAGES.includes(this.language) ? ',' : '.';
  }

  /** For `(keypress)`: keeps out of the field what cannot belong to a decimal number. */
  onlyAllowNumbers(event: KeyboardEvent, allowDash = false): void {
    const character = typedCharacter(event);
    const allowed =
      /^\d$/.test(character) ||
      character === this.getDecimalSeparator() ||
      (allowDash && character === '-');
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
