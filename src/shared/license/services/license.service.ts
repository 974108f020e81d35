import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { BaseError } from '@/errors/base-error';
import { ErrorSeverity } from '@/shared/model/types';
import { PlatformService } from '@/shared/services/platform.service';
import { openInSystem } from '@/tools/device/open-address';
import { releaseSettings } from '@/tools/release-settings';
import type { LicenseEntity } from '../model/license.entity';
import { LicenseApiService } from './license-api.service';
import { LicenseDatabaseService } from './license-database.service';

@Injectable({ providedIn: 'root' })
export class LicenseService {
  private readonly databaseService = inject(LicenseDatabaseService);
  private readonly apiService = inject(LicenseApiService);
  private readonly translate = inject(TranslateService);
  private readonly platform = inject(PlatformService);

  getLicense(): Promise<LicenseEntity | undefined> {
    return this.databaseService.fetchOne();
  }

  /** Fails with the way to the update when the server refuses this version of the app. */
  async checkRequiredAppVersion(): Promise<void> {
    if (await this.apiService.checkRequiredAppVersion()) return;
    const message = this.translate.instant('Synchronization.TooOldApp');
    const update = {
      text: this.translate.instant('General.Update'),
      handler: () => openInSystem(this.getStoreAddress()),
    };
    throw Object.assign(new BaseError(message, ErrorSeverity.Info), { buttons: [update] });
  }

  private getStoreAddress(): string {
    const isPelmora = String(this.translate.instant('Branding')).includes('PELMORA');
    const addresses = releaseSettings.storeAddresses[isPelmora ? 'PELMORA' : 'KOLVANE'];
    return this.platform.isIOS() ? addresses.ios : addresses.android;
  }
}
