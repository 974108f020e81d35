import { Injectable, inject } from '@angular/core';
import { CounterSynchronizationService } from './counter-synchronization.service';
import type { AreaSynchronizationFactory } from './synchronization-base';

/** Counters travel the same way whatever the version of the server. */
@Injectable({ providedIn: 'root' })
export class CounterSynchronizationFactoryService implements AreaSynchronizationFactory {
  private readonly counters = inject(CounterSynchronizationService);

  getInstance(): CounterSynchronizationService {
    return this.counters;
  }
}
