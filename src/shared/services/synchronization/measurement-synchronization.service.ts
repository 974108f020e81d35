import { Injectable, inject } from '@angular/core';
import { MeasurementService } from '@/measurements/services/measurement.service';
import {
  type AreaSynchronizer,
  SynchronizationBase,
  type SynchronizationStep,
} from './synchronization-base';

const KNOWN_SINCE = '5.15.11';

/** The measurements area's share of a run. */
@Injectable({ providedIn: 'root' })
export class MeasurementSynchronizationService
  extends SynchronizationBase
  implements AreaSynchronizer
{
  private readonly measurementService = inject(MeasurementService);

  async addSubmitTasks(steps: SynchronizationStep[]): Promise<void> {
    if (await this.settings.serverReaches(KNOWN_SINCE)) steps.push(this.submitMeasurements());
  }

  async addTasks(steps: SynchronizationStep[]): Promise<void> {
    if (await this.settings.serverReaches(KNOWN_SINCE)) steps.push(this.retrieveMeasurements());
  }

  retrieveMeasurements(): SynchronizationStep {
    const measurements = this.translate.instant('Measurement.Measurements');
    return this.retrieveForUnit(
      'Synchronization.RetrievingMeasurements',
      measurements,
      this.measurementService,
    );
  }

  submitMeasurements(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingMeasurements', () =>
      this.measurementService.submitMeasurements(),
    );
  }
}
