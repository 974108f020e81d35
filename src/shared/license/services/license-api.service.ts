import { Injectable, inject } from '@angular/core';
import { HttpError, isAnsweredWith } from '@/errors/http-error';
import { PelmoraApiService, type ApiCaller } from '@/shared/api/pelmora-api.service';
import type { RequestFailure } from '@/shared/api/request-failure';
import { APP_TYPE } from '@/shared/api/request/for-device-request';
import { isVersionAtLeast } from '@/tools/versions';
import type { LicenseEntity } from '../model/license.entity';

interface RequiredAppVersion {
  versionNo?: string;
}

@Injectable({ providedIn: 'root' })
export class LicenseApiService implements ApiCaller {
  /** The server's version as the running synchronization found it; API clients choose their columns by it. */
  static API_VERSION?: string;

  private readonly apiService = inject(PelmoraApiService);

  async getLicense(): Promise<LicenseEntity> {
    const license = await this.apiService.get<LicenseEntity | null>(this, 'License');
    // What else could stand there would be taken for a version until somebody compares it.
    const isReadable = typeof license?.kolvaneVersion === 'string';
    return this.apiService.expectRecord(isReadable ? license : null, 'kolvaneVersion');
  }

  /** Whether the server still works with this version of the app. */
  async checkRequiredAppVersion(): Promise<boolean> {
    try {
      const path = `License/RequiredAppVersion/${APP_TYPE}`;
      const answer = await this.apiService.get<RequiredAppVersion | null>(this, path);
      const { versionNo } = this.apiService.expectRecord(answer);
      return !!versionNo && isVersionAtLeast(this.apiService.appVersionNumber, versionNo);
    } catch (error) {
      // Older servers ask for no version.
      if (isAnsweredWith(error, 404)) return true;
      throw error;
    }
  }

  getHttpError({ message }: RequestFailure, url: string): HttpError {
    return new HttpError(message, url);
  }
}
