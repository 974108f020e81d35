/*
 * Opens and searches the counters screen, and names the tables, controllers and steps with which
 * the base class receives counters alone, through the app or bare.
 */
import { CounterSynchronizationService } from '@/shared/services/synchronization/counter-synchronization.service';
import type { SynchronizationStep } from '@/shared/services/synchronization/synchronization-base';
import { NavigationService } from '@/tools/navigation.service';
import { search, shown } from '../frames';
import { ReceivingMeasurements } from '../receiving-measurements';

export class CounterMeasurements extends ReceivingMeasurements {
  /**
   * Order matters: the base class empties them in reverse, `counter` before `counterType`, so that
   * no row outlives the one it points to.
   */
  protected readonly tables = ['counterType', 'counter'];
  protected readonly controllers = ['CounterTypes', 'Counters'];

  async open() {
    await this.get(NavigationService).NavigateSideMenu('Counters');
    await shown(() => !!document.querySelector('counters .record-row'));
  }

  search(text: string) {
    return search('counters', '.record-row', text);
  }

  protected async getSteps() {
    const steps: SynchronizationStep[] = [];
    await this.get(CounterSynchronizationService).addTasks(steps);
    return steps;
  }
}
