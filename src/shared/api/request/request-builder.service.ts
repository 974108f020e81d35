import { Injectable, inject } from '@angular/core';
import { LocalStorageService } from '@/shared/services/local-storage.service';
import { ForDeviceRequest } from './for-device-request';

@Injectable({ providedIn: 'root' })
export class RequestBuilderService {
  private readonly storage = inject(LocalStorageService);

  async generateForDeviceRequest() {
    const [deviceId, fullSynchronization] = await Promise.all([
      this.storage.getDeviceId(),
      this.storage.getFullSyncNextTime(),
    ]);
    return new ForDeviceRequest(deviceId, fullSynchronization);
  }
}
