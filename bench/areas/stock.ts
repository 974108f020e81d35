/*
 * Measures stock: receiving it, opening a warehouse, searching and scrolling the hits.
 * `lookIntoWarehouse` and `search` return the longest time without a new frame, while the device
 * adds how long the call took. The screen is shared, so the order counts: `open` first, and the
 * scrolling after the search whose hits it moves through.
 */
import type { Devices } from '../page/devices';
import { median, type Report } from '../page/figures';
import { SEARCHED } from '../page/searched';
import { GeneralSynchronizationService } from '@/shared/services/synchronization/general-synchronization.service';
import { StockSynchronizationService } from '@/shared/services/synchronization/stock-synchronization.service';
import type { SynchronizationStep } from '@/shared/services/synchronization/synchronization-base';
import { NavigationService } from '@/tools/navigation.service';
import { longestGap, search, shown } from '../page/frames';
import { compareReceiving, ReceivingMeasurements } from '../page/receiving-measurements';

export class StockMeasurements extends ReceivingMeasurements {
  static async measure(report: Report, { large }: Devices) {
    await compareReceiving(report, large, 'stock', 'Receiving 20,000 items in 60,000 places');
    await large.call('stock.open');
    const pauses: number[] = [];
    // Only sets the number of rounds, the same as for the search; the texts are not used.
    for (const _ of SEARCHED) pauses.push(await large.call('stock.lookIntoWarehouse', 'ES'));
    report.count('Opening a warehouse: the screen stands still, ms', median(pauses));
    const whileTyping: number[] = [];
    await report.compare({
      what: 'Searching 60,000 places',
      against: 'the search in the engine',
      async ours(round) {
        // `measure` and not `seconds`, because the answer is needed as well: the longest gap while
        // typing.
        const { answer, seconds } = await large.measure<number>('stock.search', [SEARCHED[round]]);
        whileTyping.push(answer);
        return seconds;
      },
      floor: (round) => large.seconds('jobs.searchBare', 'item', SEARCHED[round]),
    });
    report.count('  the screen stands still, ms', median(whileTyping));
    // The bare search leaves the screen alone, so the hits of the last round are still there.
    const { frames, withEmptyRow } = await large.scroll('stock');
    report.count(`Scrolling the hits: ${frames} frames, with gaps`, withEmptyRow, 0);
  }

  protected readonly tables = ['itemLocation', 'item', 'itemWarehouse'];
  protected readonly controllers = ['ItemLocations', 'Items'];

  async open() {
    await this.get(NavigationService).NavigateSideMenu('Stock');
    await shown(() => !!document.querySelector('stock .record-row'));
  }

  /** Goes into a warehouse, and out again; tells the longest time without a new frame. */
  async lookIntoWarehouse(no: string) {
    const rows = [...document.querySelectorAll<HTMLElement>('stock .record-row')];
    const gap = await longestGap(async () => {
      // The whole title has to match: ES does not find a row called ES-1. A missing row makes the
      // click throw.
      rows.find((row) => row.querySelector('.title')?.textContent === no)!.click();
      await shown(() => !!document.querySelector('stock .amount'));
    });
    document.querySelector<HTMLElement>('stock oxa-toolbar ion-button')!.click();
    // Either of the two still on screen keeps it waiting, so the next round starts from the
    // warehouses. Going back is not part of the gap.
    await shown(() => !document.querySelector('stock .amount, stock ion-item-sliding'));
    return gap;
  }

  search(text: string) {
    // Rows are on screen before anything is typed, so it waits for a span right after a title and
    // not just for a row.
    return longestGap(() => search('stock', '.record-row .title + span', text));
  }

  protected async getSteps() {
    const steps: SynchronizationStep[] = [];
    await this.get(StockSynchronizationService).addTasks(steps);
    // The items come as a last step, after those that the stock service adds.
    return [...steps, this.get(GeneralSynchronizationService).retrieveItems()];
  }
}
