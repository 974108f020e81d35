import { globSync, readFileSync } from 'node:fs';
import { languages, textFolder } from './languages.ts';

// Finds texts that a language lacks, keys that the code uses and no file has, and keys nobody uses.

type Texts = { [key: string]: string | Texts };

const files = Object.fromEntries(
  languages.map((language) => [language, flatten(read(`${textFolder}/${language}.json`))]),
);
const known = new Set(Object.values(files).flatMap((texts) => [...texts.keys()]));
const sections = new Set([...known].map((key) => key.split('.')[0]));

const sources = globSync('{src,scripts}/**/*.{ts,html}', {
  exclude: (name) => name.endsWith('.spec.ts'),
});
const code = sources.map((file) => readFileSync(file, 'utf8')).join('\n');
const quoted = [...code.matchAll(/(['"`])((?:[A-Z]\w*\.)+[\w-]*)(\$\{)?[^'"`\n]*?\1/g)];
const named = new Set<string>();
const beginnings = new Set<string>();
for (const [, , key, open] of quoted) {
  if (!sections.has(key.split('.')[0])) continue;
  (open || key.endsWith('.') ? beginnings : named).add(key);
}
const isUsed = (key: string) =>
  named.has(key) ||
  [...beginnings].some((beginning) => key.startsWith(beginning)) ||
  (!key.includes('.') && code.includes(`'${key}'`));

/** Where a language stands besides its texts: `code: 'da'` and `da: '…'`. */
const placesOfLanguages = ['src/tools/locale.ts', 'src/index.html'];

const faults = [
  ...placesOfLanguages.flatMap((file) =>
    languages
      .filter((language) => !new RegExp(`\\b${language}(: )?'`).test(readFileSync(file, 'utf8')))
      .map((language) => `${file} lacks the language ${language}`),
  ),
  ...languages.flatMap((language) =>
    [...known].filter((key) => !files[language].get(key)).map((key) => `${language} lacks ${key}`),
  ),
  ...languages.flatMap((language) =>
    [...known]
      .filter((key) => placeholders(files[language].get(key)) !== placeholders(files.en.get(key)))
      .map((key) => `${language} fills other placeholders than English in ${key}`),
  ),
  ...[...named]
    .filter((key) => !known.has(key))
    .map((key) => `the code uses ${key}, no file has it`),
  ...[...known].filter((key) => !isUsed(key)).map((key) => `nobody uses ${key}`),
];

for (const fault of faults) console.error(fault);
console.log(`${known.size} texts in ${languages.length} languages, ${faults.length} faults`);
process.exitCode = faults.length > 0 ? 1 : 0;

function read(file: string): Texts {
  return JSON.parse(readFileSync(file, 'utf8')) as Texts;
}

function flatten(texts: Texts, path = ''): Map<string, string> {
  return new Map(
    Object.entries(texts).flatMap(([name, value]) =>
      typeof value === 'string' ? [[path + name, value]] : [...flatten(value, `${path}${name}.`)],
    ),
  );
}

function placeholders(text = ''): string {
  return (text.match(/\{+\w+\}+/g) ?? []).sort().join(' ');
}
