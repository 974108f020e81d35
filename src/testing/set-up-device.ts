/*
 * Subclasses the storage service so that the question whether the app was opened before gets a
 * fixed yes, and merges that subclass in after the app's own providers, where the later one wins.
 */
import { type ApplicationConfig, Injectable, mergeApplicationConfig } from '@angular/core';
import { appConfig } from '@/app/app.config';
import { LocalStorageService } from '@/shared/services/local-storage.service';

@Injectable()
class SetUpDevice extends LocalStorageService {
  override getOpenBefore(): Promise<boolean> {
    return Promise.resolve(true);
  }
}

/** The app without the guide for new users. */
export const setUpDevice: ApplicationConfig = mergeApplicationConfig(appConfig, {
  providers: [{ provide: LocalStorageService, useClass: SetUpDevice }],
});
