import { provideHttpClient, withInterceptors } from '@angular/common/http';
import {
  type ApplicationConfig,
  ErrorHandler,
  LOCALE_ID,
  provideBrowserGlobalErrorListeners,
} from '@angular/core';
import { provideRouter, RouteReuseStrategy, withComponentInputBinding } from '@angular/router';
import { IonicRouteStrategy, provideIonicAngular } from '@ionic/angular';
import { provideTranslateService } from '@ngx-translate/core';
import { provideTranslateHttpLoader } from '@ngx-translate/http-loader';
import { CrashReportErrorHandler } from '@/errors/crash-report-error-handler';
import { postDirectly } from '@/shared/api/direct-posts';
import { GlobalSettings } from '@/shared/services/global-settings';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import { DEFAULT_LANGUAGE, localeServiceFactory } from '@/tools/locale';
import { askInTurn } from '@/tools/one-question';
import { routes } from './routes';

export const appConfig: ApplicationConfig = {
  providers: [
    provideBrowserGlobalErrorListeners(),
    provideHttpClient(withInterceptors([postDirectly])),
    provideRouter(routes, withComponentInputBinding()),
    // One look on both platforms: every control is seen, styled and tested once.
    provideIonicAngular({
      mode: 'md',
      useSetInputAPI: true,
      swipeBackEnabled: false,
      // Left open, the page's address could allow markup in messages, which hold texts of other users.
      innerHTMLTemplatesEnabled: false,
      // Workaround (@ionic/angular 9.0): a field blinks as it scrolls into view. `keepFieldInView` does without.
      scrollAssist: false,
      // Whoever cannot see a screen change hears the title of the new one.
      focusManagerPriority: ['heading'],
    }),
    askInTurn(),
    { provide: RouteReuseStrategy, useClass: IonicRouteStrategy },
    provideTranslateService({
      fallbackLang: DEFAULT_LANGUAGE,
      loader: provideTranslateHttpLoader({ prefix: './assets/i18n/', suffix: '.json' }),
    }),
    { provide: LOCALE_ID, useFactory: () => localeServiceFactory() },
    { provide: ErrorHandler, useClass: CrashReportErrorHandler },
    { provide: GlobalSettingsBase, useClass: GlobalSettings },
  ],
};
