import { provideHttpClient } from '@angular/common/http';
import type { EnvironmentProviders, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { GlobalSettings } from '@/shared/services/global-settings';
import { GlobalSettingsBase } from '@/shared/services/global-settings.base';
import english from '@/assets/i18n/en.json';
import { openTestDatabase } from './test-database';

/** The app's services over a new, empty database, with the English texts. Inject what you need. */
export async function createTestApp(
  ...providers: (Provider | EnvironmentProviders)[]
): Promise<void> {
  provideTestApp(...providers);
  await openTestDatabase();
}

/** The app's services with the English texts, over the database that is open. */
export function provideTestApp(...providers: (Provider | EnvironmentProviders)[]): void {
  TestBed.resetTestingModule();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideIonicAngular({ useSetInputAPI: true }),
      provideTranslateService({ fallbackLang: 'en' }),
      { provide: GlobalSettingsBase, useClass: GlobalSettings },
      providers,
    ],
  });
  const translate = TestBed.inject(TranslateService);
  translate.setTranslation('en', english);
  translate.use('en');
}
