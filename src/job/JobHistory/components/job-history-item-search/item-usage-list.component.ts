import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonList } from '@ionic/angular';
import type { JobHistoryItemEntity } from '../../model/job-history-item.entity';
import type { JobHistoryItemUsage } from '../../model/job-history-item-usage';
import { JobHistoryItemUsageThumbnailComponent } from '../job-history-item-usage-thumbnail/job-history-item-usage-thumbnail.component';

/** A few items to register. Nothing is deleted here. */
@Component({
  selector: 'itemusage-list',
  imports: [IonList, JobHistoryItemUsageThumbnailComponent],
  template: `
    <ion-list>
      @for (usage of usages(); track usage.guid) {
        <jobhistory-itemusage-thumbnail
          [itemUsage]="usage"
          [disableSlider]="true"
          [useSparePartLocation]="useSparePartLocation()"
          (amountChange)="amountChange.emit($event)"
        />
      }
    </ion-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemUsageListComponent {
  readonly usages = input.required<readonly JobHistoryItemUsage[]>();
  readonly useSparePartLocation = input(false);

  readonly amountChange = output<JobHistoryItemEntity>();
}
