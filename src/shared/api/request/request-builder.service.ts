import { Injectable, inject } from '@angular/core';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { ForDeviceRequest } from './for-device-request';

@Injectable({ providedIn: 'root' })
export class RequestBuilderService {
  private readonly storage = inject(LocalStorageService);

  /** Settled as a run begins, for all of its requests. */
  fullSynchronization = false;

  async generateForDeviceRequest() {
    return new ForDeviceRequest(await this.storage.getDeviceId(), this.fullSynchronization);
  }
}
