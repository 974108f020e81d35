import { registerLocaleData } from '@angular/common';
import localeDa from '@angular/common/locales/da';
import localeEl from '@angular/common/locales/el';
import localeEnGb from '@angular/common/locales/en-GB';
import localeEs from '@angular/common/locales/es';
import localeFr from '@angular/common/locales/fr';

export const LANGUAGES = ['en', 'da', 'fr', 'el', 'es'] as const;
export const DEFAULT_LANGUAGE = 'en';

const SEARCH_ORDER = ['da', 'fr', 'el', 'es'] as const;
const LOCALES = ['en-GB', 'da-DK', 'el-GR', 'es-ES'];

/** The language of the texts, found anywhere in what the device reports, such as "da-DK". */
export function chooseLanguage(deviceLanguage: string): (typeof LANGUAGES)[number] {
  return SEARCH_ORDER.find((code) => deviceLanguage.includes(code)) ?? DEFAULT_LANGUAGE;
}

/** How dates and numbers are written, which only a full match decides. */
export function localeServiceFactory(deviceLanguage = navigator.language): string {
  return LOCALES.includes(deviceLanguage) ? deviceLanguage : 'en-GB';
}

export function registerLocales(): void {
  for (const locale of [localeEl, localeEs, localeFr, localeDa, localeEnGb]) {
    registerLocaleData(locale);
  }
}
