import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader, IonLabel, IonListHeader, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ItemService } from '@/job/item/services/item.service';
import { OxaSearchInfoComponent } from '@/shared/components/oxa-search-info.component';
import { OxaSearchBarComponent } from '@/shared/components/oxa-searchbar.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { replaceRow, SearchHits } from '@/shared/components/search-hits';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import type { FoundRows } from '@/tools/found-rows';
import type { JobHistoryItemEntity } from '../../model/job-history-item.entity';
import type { JobHistoryItemUsage } from '../../model/job-history-item-usage';
import type { JobHistoryEntity } from '../../model/job-history.entity';
import { JobHistoryItemService } from '../../services/job-history-item.service';
import { JobHistoryComponentBase } from '../job-history-component.base';
import { ItemSearchRowComponent } from './item-search-row.component';
import { ItemUsageListComponent } from './item-usage-list.component';

/** From this number of hits on, only those on view are drawn. */
const LONG_LIST = 50;

/** Finds items by text or code, and registers how many were taken from where. */
@Component({
  selector: 'jobhistory-itemsearch',
  imports: [
    IonContent,
    IonHeader,
    IonLabel,
    IonListHeader,
    IonSpinner,
    ItemSearchRowComponent,
    ItemUsageListComponent,
    NgTemplateOutlet,
    OxaSearchBarComponent,
    OxaSearchInfoComponent,
    RowOfDirective,
    ToolbarComponent,
    TranslatePipe,
    VirtualListComponent,
  ],
  templateUrl: './job-history-item-search.component.html',
  styles: `
    /* Above the keyboard of a small phone there is room for the planned items, and for nothing else. */
    @media (max-height: 25em) {
      oxa-search-info:has(+ ion-list-header),
      ion-list-header p {
        display: none;
      }

      ion-list-header,
      ion-list-header ion-label[class] {
        min-height: 0;
        margin-block: 0;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryItemSearchComponent extends JobHistoryComponentBase {
  private readonly items = inject(ItemService);
  private readonly itemUsage = inject(JobHistoryItemService);

  protected readonly search = new SearchHits<JobHistoryItemUsage, FoundRows<JobHistoryItemUsage>>(
    (text, isQr) => this.itemUsage.search(this.job()!, this.jobHistory()!, text, isQr),
  );
  /** What is planned on the job, in the same form as the hits. */
  protected readonly expectedItems = signal<readonly JobHistoryItemUsage[]>([]);
  protected readonly itemCount = signal(0);
  protected readonly useSparePartLocation = computed(
    () => this.license()?.sparePartLocation === true,
  );
  protected readonly longList = LONG_LIST;

  protected override async afterJobHistorySet(jobHistory: JobHistoryEntity) {
    // The lines on view belong to the former state of the job history.
    await (this.search.hits() ? this.search.repeat() : this.getCount(jobHistory));
    void this.getExpectedItemUsage(jobHistory);
  }

  protected override goBack() {
    this.open('JobHistoryItemUsage');
  }

  protected onSearch(text: string) {
    return text ? this.search.search(text) : this.search.listAll();
  }

  protected async clear() {
    this.search.clear();
    const jobHistory = this.jobHistory();
    if (jobHistory) await this.getCount(jobHistory);
  }

  protected onAmountChange(jobHistory: JobHistoryEntity, line: JobHistoryItemEntity) {
    const stored = this.itemUsage.updateJobHistoryItemWithNewAmount(
      jobHistory,
      line,
      this.createMode(),
    );
    this.showInBothLists(line);
    return this.finishBeforeLeaving(stored);
  }

  private async getExpectedItemUsage(jobHistory: JobHistoryEntity) {
    const planned = this.jobService.getDistinctItemsFromJob(this.job()!);
    this.expectedItems.set(await this.itemUsage.listPlaces(this.job()!, jobHistory, planned));
  }

  private async getCount({ unitGuid }: JobHistoryEntity) {
    this.itemCount.set(await this.items.getCountForUnit(unitGuid ?? ''));
    if (this.itemCount() <= BaseDatabaseEntity.maxAutoSearchNumber) await this.search.listAll();
  }

  /** Among the hits and among the expected items: what was taken from a place must not be entered twice. */
  private showInBothLists(line: JobHistoryItemEntity) {
    const guid = line.itemGuid ?? '';
    const hit = this.search.hits()?.get(guid);
    const expected = this.expectedItems().find((usage) => usage.guid === guid);
    if (!hit || !expected) return;
    this.search.hits()?.replace(hit.with(line));
    this.expectedItems.update((usages) => replaceRow(usages, expected.with(line)));
  }
}
