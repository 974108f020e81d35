import { Injectable, inject } from '@angular/core';
import { HttpError } from '@/errors/http-error';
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

  getLicense(): Promise<LicenseEntity> {
    return this.apiService.get(this, 'License');
  }

  /** Whether the server still works with this version of the app. */
  async checkRequiredAppVersion(): Promise<boolean> {
    const required = await this.getRequiredAppVersion();
    if (required === 'any') return true;
    return (
      !!required?.versionNo &&
      isVersionAtLeast(this.apiService.appVersionNumber, required.versionNo)
    );
  }

  getHttpError({ message, status }: RequestFailure, url: string, body?: unknown): HttpError {
    const error = new HttpError(message, url, body);
    error.statusCode = status;
    return error;
  }

  private async getRequiredAppVersion(): Promise<RequiredAppVersion | 'any' | null> {
    try {
      return await this.apiService.get(this, `License/RequiredAppVersion/${APP_TYPE}`);
    } catch (error) {
      const serverDoesNotAsk = error instanceof HttpError && error.statusCode === 404;
      if (serverDoesNotAsk) return 'any';
      throw error;
    }
  }
}
