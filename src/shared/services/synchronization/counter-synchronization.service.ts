import { Injectable, inject } from '@angular/core';
import { CounterTypeService } from '@/counters/services/counter-type.service';
import { CounterService } from '@/counters/services/counter.service';
import {
  type AreaSynchronizer,
  SynchronizationBase,
  type SynchronizationStep,
} from './synchronization-base';

const KNOWN_SINCE = '5.15.12';

/** The counters area's share of a run. */
@Injectable({ providedIn: 'root' })
export class CounterSynchronizationService extends SynchronizationBase implements AreaSynchronizer {
  private readonly counterService = inject(CounterService);
  private readonly counterTypeService = inject(CounterTypeService);

  async addSubmitTasks(steps: SynchronizationStep[]): Promise<void> {
    if (await this.settings.serverReaches(KNOWN_SINCE)) steps.push(this.submitCounters());
  }

  /** Counters name their types, which therefore come first. */
  async addTasks(steps: SynchronizationStep[]): Promise<void> {
    if (await this.settings.serverReaches(KNOWN_SINCE)) {
      steps.push(this.retrieveCounterTypes(), this.retrieveCounters());
    }
  }

  retrieveCounterTypes(): SynchronizationStep {
    const types = this.translate.instant('Counter.CounterTypes');
    return this.retrieveForUnit(
      'Synchronization.RetrievingCounterTypes',
      types,
      this.counterTypeService,
    );
  }

  retrieveCounters(): SynchronizationStep {
    const counters = this.translate.instant('Counter.Counters');
    return this.retrieveForUnit(
      'Synchronization.RetrievingCounters',
      counters,
      this.counterService,
    );
  }

  submitCounters(): SynchronizationStep {
    return this.createStep('Synchronization.SubmittingCounters', () =>
      this.counterService.submitCounterHistories(),
    );
  }
}
