/*
 * Asks the item service what the job needs and draws a row for each item. The list follows the job
 * signal of the base class, while each row opens and closes by itself.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { JobItemService } from '../../services/job-item.service';
import { JobComponentBase } from '../job-component.base';
import { JobItemUsageThumbnailComponent } from '../job-itemusage-thumbnail/job-itemusage-thumbnail.component';
import { JobPartComponent } from '../job-part/job-part.component';

/** The items to bring to a job, and where they lie. */
@Component({
  selector: 'job-items',
  imports: [
    IonList,
    IonListHeader,
    JobItemUsageThumbnailComponent,
    JobPartComponent,
    TranslatePipe,
  ],
  template: `
    <job-part [title]="title()" [isMissing]="isMissing()" (back)="goBack()">
      @if (dataAvailable()) {
        <ion-list>
          <ion-list-header>{{ 'Item.Items' | translate }}</ion-list-header>
          @for (usage of items(); track usage.item) {
            <job-itemusage-thumbnail
              [itemUsage]="usage"
              [useSparePartLocation]="license()?.sparePartLocation"
            />
          }
        </ion-list>
      }
    </job-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobItemsComponent extends JobComponentBase {
  private readonly jobItems = inject(JobItemService);

  /**
   * Empty until the job is there. The rows write their open state into these records, and the
   * computed value hands out the same records until the job changes, so the state survives a
   * redraw. Doing this call in the template instead would run it at each check. The template
   * tracks by item, so an item should occur once.
   */
  protected readonly items = computed(() => {
    const job = this.job();
    return job ? this.jobItems.getItemUsage(job, true) : [];
  });
}
