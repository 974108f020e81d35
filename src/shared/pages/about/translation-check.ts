import { format } from '@/tools/texts';

export type Texts = { [key: string]: string | Texts | readonly (string | Texts)[] };

export interface TranslationCheck {
  missing: string[];
  suspicious: string[];
}

/** Nested texts as one table from dotted keys to texts. */
function flattenJSON(texts: Texts): Map<string, string> {
  const flat = new Map<string, string>();
  const add = (path: string, value: unknown) => {
    const children = typeof value === 'object' && value !== null ? Object.entries(value) : [];
    if (children.length === 0) {
      flat.set(path, typeof value === 'string' ? value : JSON.stringify(value));
    }
    for (const [key, child] of children) {
      add(path ? `${path}.${key}` : key, child);
    }
  };
  add('', texts);
  return flat;
}

/** Compares each language with the first one, which has every text. */
export function checkTranslations(languages: ReadonlyMap<string, Texts>): TranslationCheck {
  const [base, ...others] = [...languages].map(([language, texts]) => ({
    language,
    texts: flattenJSON(texts),
  }));
  const result: TranslationCheck = { missing: [], suspicious: [] };
  for (const [key, baseText] of base?.texts ?? []) {
    for (const { language, texts } of others) {
      const text = texts.get(key);
      if (!text) {
        result.missing.push(
          format('Missing translation for "{0}" language "{1}". Base "{2}"', [
            key,
            language,
            baseText,
          ]),
        );
      } else if (text === baseText) {
        result.suspicious.push(
          format('Suspicious for "{0}" language "{1}". Base: "{2}", translation: "{3}"', [
            key,
            language,
            baseText,
            text,
          ]),
        );
      }
    }
  }
  return result;
}
