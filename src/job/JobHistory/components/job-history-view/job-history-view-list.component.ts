import { ChangeDetectionStrategy, Component, resource } from '@angular/core';
import { IonItem, IonLabel, IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { JobHistoryStatusPipe } from './job-history-status.pipe';
import { JobHistoryViewPageComponent } from './job-history-view-page.component';
import { JobHistoryViewBase } from './job-history-view.base';

/** What was done before on a job or a component, the newest first. */
@Component({
  selector: 'jobhistoryview-list',
  imports: [
    DateTextPipe,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    JobHistoryStatusPipe,
    JobHistoryViewPageComponent,
    NoNamePipe,
    TranslatePipe,
  ],
  template: `
    <jobhistoryview-page [title]="title()" [data]="jobHistories" (back)="goBack()">
      <ion-list>
        <ion-list-header>{{ 'JobHistory.JobHistories' | translate }}</ion-list-header>
        @if (jobHistories.hasValue()) {
          @for (history of jobHistories.value(); track history.guid) {
            <ion-item button [detail]="true" (click)="openBelow(history.guid)">
              <ion-label class="ion-text-wrap">
                <h2>
                  {{ history.linkDate | dateText }} -
                  {{ history.status | jobHistoryStatus }}
                </h2>
                @if (!openedFromJob) {
                  {{ history.liveJobNo | noname: history.liveJobName }}
                }
                <p>{{ history.remarkTrimmed }}</p>
              </ion-label>
            </ion-item>
          } @empty {
            <p class="empty-row">{{ 'General.NothingHere' | translate }}</p>
          }
        }
      </ion-list>
    </jobhistoryview-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewListComponent extends JobHistoryViewBase {
  protected readonly jobHistories = resource({
    params: () => (this.dataAvailable() ? (this.subject().no ?? '') : undefined),
    loader: ({ params: no }) => {
      const unitGuid = this.unitGuid();
      return this.histories.getJobHistories(
        this.openedFromJob ? { jobNo: no, unitGuid } : { componentNo: no, unitGuid },
      );
    },
  });

  protected override goBack(): void {
    // The register shows a component right below its search.
    this.goUp(this.componentGuid() ? 2 : 1);
  }
}
