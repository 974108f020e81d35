/*
 * Lists the items used on a job with their total, and has each correction stored. Loading a job
 * history builds the usage objects once, and the rows below then change those objects and their
 * lines in place. Each change goes to the item service, after which the total is counted again
 * from the job history without waiting for the storage. The list itself is replaced when a history
 * is set or when an item has lost its last line.
 */
import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonContent, IonHeader, IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import type { JobHistoryItemEntity } from '../../model/job-history-item.entity';
import type { JobHistoryItemUsage } from '../../model/job-history-item-usage';
import type { JobHistoryEntity } from '../../model/job-history.entity';
import { JobHistoryItemService } from '../../services/job-history-item.service';
import { withoutDeleted } from '../../services/job-history-totals';
import { AddButtonComponent } from '@/shared/components/add-button/add-button.component';
import { JobHistoryComponentBase } from '../job-history-component.base';
import { JobHistoryItemUsageThumbnailComponent } from '../job-history-item-usage-thumbnail/job-history-item-usage-thumbnail.component';

/** The items used on a job, each amount to be corrected in place. */
@Component({
  selector: 'jobhistory-itemusage',
  imports: [
    AddButtonComponent,
    DecimalPipe,
    IonContent,
    IonHeader,
    IonList,
    IonListHeader,
    JobHistoryItemUsageThumbnailComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="goBack()" />
    </ion-header>

    @if (dataAvailable() && jobHistory(); as jobHistory) {
      <ion-content>
        <oxa-add-button
          [headerText]="'Item.TotalItemUsage' | translate"
          [valueText]="(totalCount() | number: '1.2-2') ?? ''"
          [buttonText]="'Item.RegisterItems' | translate"
          [showAddButton]="canEditJobHistory()"
          (addClick)="open('JobHistoryItemUsage/searchItems')"
        />
        <ion-list>
          <ion-list-header>{{ 'Item.YourItemUsage' | translate }}</ion-list-header>
          @for (usage of itemUsageList(); track usage.guid) {
            <jobhistory-itemusage-thumbnail
              [itemUsage]="usage"
              [readOnly]="!canEditJobHistory()"
              [useSparePartLocation]="useSparePartLocation()"
              (amountChange)="onAmountChange(jobHistory, $event)"
              (delete)="onDelete(jobHistory, $event)"
              (usageChange)="hideEmptied()"
            />
          } @empty {
            <p class="empty-row">{{ 'General.NothingHere' | translate }}</p>
          }
        </ion-list>
      </ion-content>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryItemUsageComponent extends JobHistoryComponentBase {
  private readonly itemUsage = inject(JobHistoryItemService);

  /**
   * Rows change the usage objects in place, which a signal does not notice. Only a new array, from
   * set or from the filter in hideEmptied, redraws the list.
   */
  protected readonly itemUsageList = signal<JobHistoryItemUsage[]>([]);
  protected readonly totalCount = signal(0);
  /**
   * A licence that is missing or lacks the flag counts as no, and places are then shown as free
   * text.
   */
  protected readonly useSparePartLocation = computed(
    () => this.license()?.sparePartLocation === true,
  );

  /**
   * The estimates are written into the usages before the list is published, so the rows never
   * appear without them. The job must be known by now, as the assertion on job() does not check
   * it.
   */
  protected override async afterJobHistorySet(jobHistory: JobHistoryEntity) {
    const usages = this.itemUsage.getItemUsage(jobHistory);
    this.itemUsage.setEstimatedQuantity(this.job()!, usages);
    this.itemUsageList.set(usages);
    this.updateTotalCount(jobHistory);
  }

  /**
   * The line holds its new quantity already. The service is called before showChange runs, so
   * whatever it does before its first wait is part of the new total.
   */
  protected onAmountChange(jobHistory: JobHistoryEntity, line: JobHistoryItemEntity) {
    const { itemUsage } = this;
    return this.showChange(
      jobHistory,
      itemUsage.updateJobHistoryItemWithNewAmount(jobHistory, line, this.createMode()),
    );
  }

  /**
   * The row checks for remaining lines directly after its delete event. The service therefore has
   * to mark the line as deleted before it first waits, or an emptied item would stay in the list.
   */
  protected onDelete(jobHistory: JobHistoryEntity, line: JobHistoryItemEntity) {
    const { itemUsage } = this;
    return this.showChange(
      jobHistory,
      itemUsage.deleteJobHistoryItem(jobHistory, line, this.createMode()),
    );
  }

  /** An item whose last line was deleted is gone. */
  protected hideEmptied() {
    // An item with one of two lines deleted stays, and with both deleted it goes. The lines
    // themselves remain in the job history, as only the displayed list is filtered.
    this.itemUsageList.update((usages) =>
      usages.filter(({ usageList }) => withoutDeleted(usageList).length > 0),
    );
  }

  /** What was changed counts at once. */
  private showChange(jobHistory: JobHistoryEntity, stored: Promise<void>): Promise<void> {
    // Counting comes before the promise is handed on, so a slow store does not hold back the
    // total. The promise goes to finishBeforeLeaving and is returned to the caller.
    this.updateTotalCount(jobHistory);
    return this.finishBeforeLeaving(stored);
  }

  /**
   * The sum is taken from the job history and not from the displayed list, so it does not depend
   * on hideEmptied having run.
   */
  private updateTotalCount(jobHistory: JobHistoryEntity) {
    this.totalCount.set(this.jobHistoryService.getTotalItemQuantity(jobHistory));
  }
}
