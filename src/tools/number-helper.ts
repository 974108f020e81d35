const DECIMAL_NUMBER = /^[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?$/i;
const STARTS_WITH_NUMBER = /^\s*[+-]?(?:\d|\.\d)/;

/** Reads what a user typed, with a decimal comma or point; nothing when the text as a whole is no number. */
export function parseNumber(typed: string | number | null | undefined): number | undefined {
  const text = String(typed ?? '')
    .trim()
    .replace(',', '.');
  return DECIMAL_NUMBER.test(text) ? Number(text) : undefined;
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
