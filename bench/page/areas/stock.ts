/*
 * Opens and searches the stock screen, steps into a warehouse and back, and gives the base class
 * what it needs to receive stock alone. Looking and searching answer with the longest gap between
 * frames, not with a duration.
 */
import { GeneralSynchronizationService } from '@/shared/services/synchronization/general-synchronization.service';
import { StockSynchronizationService } from '@/shared/services/synchronization/stock-synchronization.service';
import type { SynchronizationStep } from '@/shared/services/synchronization/synchronization-base';
import { NavigationService } from '@/tools/navigation.service';
import { longestGap, search, shown } from '../frames';
import { ReceivingMeasurements } from '../receiving-measurements';

export class StockMeasurements extends ReceivingMeasurements {
  protected readonly tables = ['itemLocation', 'item', 'itemWarehouse'];
  protected readonly controllers = ['ItemLocations', 'Items'];

  async open() {
    await this.get(NavigationService).NavigateSideMenu('Stock');
    await shown(() => !!document.querySelector('stock .record-row'));
  }

  /** Goes into a warehouse, and out again; tells the longest time without a new frame. */
  async lookIntoWarehouse(no: string) {
    // Collected before the watch begins, so that finding the rows adds nothing to the gap.
    const rows = [...document.querySelectorAll<HTMLElement>('stock .record-row')];
    const gap = await longestGap(async () => {
      rows.find((row) => row.querySelector('.title')?.textContent === no)!.click();
      await shown(() => !!document.querySelector('stock .amount'));
    });
    // The way back lies outside the measured gap, but is awaited so that the next call finds the
    // list again.
    document.querySelector<HTMLElement>('stock oxa-toolbar ion-button')!.click();
    await shown(() => !document.querySelector('stock .amount, stock ion-item-sliding'));
    return gap;
  }

  search(text: string) {
    return longestGap(() => search('stock', '.record-row .title + span', text));
  }

  protected async getSteps() {
    const steps: SynchronizationStep[] = [];
    await this.get(StockSynchronizationService).addTasks(steps);
    // The base class joins the steps with `concat`, so the items are retrieved only after the
    // steps before them have completed.
    return [...steps, this.get(GeneralSynchronizationService).retrieveItems()];
  }
}
