import { isNullOrEmpty, isNullOrUndefined } from './values';

/** Fills {0}, {1} ... in rising order, so a value may itself bring a later placeholder. */
export function format(text: string, values: readonly unknown[]): string {
  if (isNullOrEmpty(text)) throw new TypeError("format can't be null or undefined");
  if (isNullOrUndefined(values)) throw new TypeError("args can't be null or undefined");
  return values.reduce<string>(
    (filled, value, index) => filled.replaceAll(`{${index}}`, () => String(value ?? '')),
    text,
  );
}

/** An empty text equals nothing, not even another empty text. */
export function equalsText(
  text: string | null | undefined,
  other: string | null | undefined,
  ignoreCase = true,
): boolean {
  if (isNullOrEmpty(text) || isNullOrEmpty(other) || text.length !== other.length) return false;
  return ignoreCase ? text.toUpperCase() === other.toUpperCase() : text === other;
}

/** The router reads slashes and brackets of an identifier as parts of the path. */
export function urlEncodeSlash<T extends string | null | undefined>(text: T): T {
  return text?.replace(/[/()\\]/g, escapeCharacter) as T;
}

export function urlDecodeSlash<T extends string | null | undefined>(text: T): T {
  return text?.replace(/%(2F|28|29|5C)/gi, decodeURIComponent) as T;
}

export function urlEncode<T extends string | null | undefined>(text: T): T {
  return (text && encodeURIComponent(text).replaceAll('.', '%2E')) as T;
}

function escapeCharacter(character: string): string {
  return '%' + character.charCodeAt(0).toString(16).toUpperCase();
}

/** In plain character order, whatever the language. */
export function compareTexts(text: string, other: string): number {
  if (text === other) return 0;
  return text < other ? -1 : 1;
}
