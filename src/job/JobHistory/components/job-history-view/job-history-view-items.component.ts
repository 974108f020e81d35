import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonItem, IonLabel } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { JobHistoryViewPartComponent } from './job-history-view-part.component';
import { OneJobHistoryViewBase } from './job-history-view.base';

/** The items that were used on a finished job. */
@Component({
  selector: 'jobhistoryview-items',
  imports: [DecimalPipe, IonItem, IonLabel, JobHistoryViewPartComponent, TranslatePipe],
  template: `
    <jobhistoryview-part
      showTotal
      [title]="title()"
      [jobhistoryView]="jobhistoryView"
      [header]="'JobHistory.ItemUsage' | translate"
      [rows]="jobHistoryItems"
      (back)="goBack()"
    >
      @if (jobHistoryItems.hasValue()) {
        @for (item of jobHistoryItems.value(); track item.guid) {
          <ion-item>
            <ion-label class="ion-text-wrap">
              {{ item.itemNo }}
              <p>{{ item.itemName }}</p>
            </ion-label>
            <strong slot="end">{{ item.quantity | number: '1.0-9' }}</strong>
          </ion-item>
        }
      }
    </jobhistoryview-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewItemsComponent extends OneJobHistoryViewBase {
  private readonly userRights = inject(UserRightService);
  protected readonly jobHistoryItems = this.readPart(
    (history) => this.histories.loadJobHistoryItems(history),
    () => this.userRights.haveItemUserRights(),
  );
}
