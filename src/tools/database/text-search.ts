import { anyOf, where, type SqlCondition } from './sql';

/** SQLite refuses endless patterns, and endlessly many words. */
const LONGEST_SEARCH = 200;

/** As much of a search text as is looked for: whatever holds all of it holds this, too. */
export function shortenSearch(text: string): string {
  // Half of a character that takes two places occurs nowhere.
  return text.slice(0, LONGEST_SEARCH).replace(/[\uD800-\uDBFF]$/, '');
}

/** The text anywhere in one of the columns, in capitals or small letters of any language. */
export function hasPart(columns: readonly string[], text: string, name = 'pattern'): SqlCondition {
  const part = shortenSearch(text);
  const isPlain = [...part].every((letter) => letter <= '~');
  // LIKE is quicker, but knows the case of the letters A to Z alone.
  const [operator, pattern] = isPlain ? ['LIKE', `%${part}%`] : ['GLOB', `*${toGlob(part)}*`];
  const tests = columns.map((column) => `${column} ${operator} :${name}`);
  return where(tests.join(' OR '), { [name]: pattern });
}

const GLOB_SIGNS: Record<string, string> = { '%': '*', _: '?', '*': '[*]', '?': '[?]', '[': '[[]' };

function toGlob(text: string): string {
  const signs = [...text].map((letter) => {
    const upper = letter.toUpperCase();
    // A sigma at a word's end has a form of its own.
    const forms = new Set([letter, upper, letter.toLowerCase(), ...(upper === 'Σ' ? 'σς' : '')]);
    const single = [...forms].filter((form) => [...form].length === 1);
    return GLOB_SIGNS[letter] ?? (single.length > 1 ? `[${single.join('')}]` : letter);
  });
  return signs.join('');
}

/** Both sides are folded in the same place: SQLite's LOWER knows the letters A to Z alone. */
export function isSameText(column: string, placeholder: string): string {
  return `LOWER(${column}) = LOWER(:${placeholder})`;
}

/**
 * Finds a scanned code. Labels may start with two letters that name the kind of record, "cp" for a
 * component; what follows them is then looked for in `afterPrefix`.
 */
export function hasCode(
  code: string,
  columns: string[],
  prefix: string,
  afterPrefix: string[],
): SqlCondition {
  const whole = hasText(columns, 'code', code);
  return code.startsWith(prefix)
    ? anyOf(whole, hasText(afterPrefix, 'rest', code.slice(prefix.length)))
    : whole;
}

function hasText(columns: string[], name: string, text: string): SqlCondition {
  return where(columns.map((column) => isSameText(column, name)).join(' OR '), { [name]: text });
}
