import { registerLocaleData } from '@angular/common';
import localeDa from '@angular/common/locales/da';
import localeEl from '@angular/common/locales/el';
import localeEnGb from '@angular/common/locales/en-GB';
import localeEs from '@angular/common/locales/es';
import localeFr from '@angular/common/locales/fr';

/** In the order in which the device's language is looked for, each with the locale that only a full match chooses. */
const languages: { code: string; data: unknown; locale?: string }[] = [
  { code: 'da', data: localeDa, locale: 'da-DK' },
  { code: 'fr', data: localeFr },
  { code: 'el', data: localeEl, locale: 'el-GR' },
  { code: 'es', data: localeEs, locale: 'es-ES' },
  { code: 'en', data: localeEnGb, locale: 'en-GB' },
];

export const LANGUAGES = languages.map(({ code }) => code);
export const DEFAULT_LANGUAGE = 'en';

/** The language of the texts, found anywhere in what the device reports, such as "da-DK". */
export function chooseLanguage(deviceLanguage: string): string {
  return LANGUAGES.find((code) => deviceLanguage.includes(code)) ?? DEFAULT_LANGUAGE;
}

/** How dates and numbers are written. */
export function localeServiceFactory(deviceLanguage = navigator.language): string {
  return languages.find(({ locale }) => locale === deviceLanguage)?.locale ?? 'en-GB';
}

export function registerLocales(): void {
  for (const { data } of languages) registerLocaleData(data);
}
