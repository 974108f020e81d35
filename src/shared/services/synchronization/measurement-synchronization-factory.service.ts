import { Injectable, inject } from '@angular/core';
import { MeasurementSynchronizationService } from './measurement-synchronization.service';
import type { AreaSynchronizationFactory } from './synchronization-base';

/** Measurements travel the same way whatever the version of the server. */
@Injectable({ providedIn: 'root' })
export class MeasurementSynchronizationFactoryService implements AreaSynchronizationFactory {
  private readonly measurements = inject(MeasurementSynchronizationService);

  getInstance(): MeasurementSynchronizationService {
    return this.measurements;
  }
}
