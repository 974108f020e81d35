import { localeServiceFactory } from './locale';

const DECIMAL_NUMBER = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?$/i;
const STARTS_WITH_NUMBER = /^\s*[+-]?(?:\d|\.\d)/;

/** As the app itself writes numbers: 2.350,5 or 2,350.5. */
export function getDecimalSeparator(): ',' | '.' {
  return (0.5).toLocaleString(localeServiceFactory()).includes(',') ? ',' : '.';
}

/**
 * Reads what a user typed, with a decimal comma or point. Nothing when the text as a whole is no number, or
 * when it could be two: where thousands are written so, 2,350 is not taken for two and a bit.
 */
export function parseNumber(typed: string | number | null | undefined): number | undefined {
  if (typeof typed === 'string' && mayMeanThousands(typed.trim())) return undefined;
  const text = String(typed ?? '')
    .trim()
    .replace(',', '.');
  const number = DECIMAL_NUMBER.test(text) ? Number(text) : NaN;
  return Number.isFinite(number) ? number : undefined;
}

/** For a field into which the user types: `parseNumber` reads it again on the same device. */
export function writeNumber(number: number | null | undefined): string {
  return String(number ?? '').replace('.', getDecimalSeparator());
}

/** Nobody writes thousands behind a lone 0. */
function mayMeanThousands(text: string): boolean {
  const [whole, thousands] = text.split(getDecimalSeparator() === ',' ? '.' : ',');
  return /^\d{3}$/.test(thousands ?? '') && !/^[+-]?0?$/.test(whole);
}

/** The rules by which number fields judge what was typed into them. */
export const NumberHelper = {
  /** Digits before and after the separator, where a field has no pattern of its own. */
  DefaultNumberLength: 9,
  DefaultDecimalLength: 2,
  /** Patterns are written with a point, whatever the user's language. */
  NumberFormatSeperator: '.',
  MAX_NUMBER: 999_999_999.99,

  /** An empty value is not invalid, nor is a number with something behind it. */
  isInvalidNumber(value: unknown): boolean {
    if (!value) return false;
    const text = String(value);
    return (text.includes(',') && text.includes('.')) || !STARTS_WITH_NUMBER.test(text);
  },

  getDecimalSeperator(text: string): string {
    return text.includes(',') ? ',' : NumberHelper.NumberFormatSeperator;
  },

  /** How many characters stand before and after the separator; a leading minus does not count. */
  getNumberAndDecimalLength(
    text: string | null | undefined,
    separator: string,
    defaultNumberLength = 0,
    defaultDecimalLength = 0,
  ): [numberLength: number, decimalLength: number] {
    if (!text || !separator) return [defaultNumberLength, defaultDecimalLength];
    const digits = text.replace(/^-/, '');
    const at = digits.indexOf(separator);
    return at < 0 ? [digits.length, 0] : [at, digits.length - at - separator.length];
  },
};
