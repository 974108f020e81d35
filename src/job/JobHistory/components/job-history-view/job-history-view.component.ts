import { ChangeDetectionStrategy, Component, computed, inject, type Resource } from '@angular/core';
import {
  IonBadge,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonList,
  IonListHeader,
  IonSpinner,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { isUnanswered } from '@/errors/http-error';
import { UserRightService } from '@/shared/user/services/user-right.service';
import { isVersionAtLeast } from '@/tools/versions';
import { JobHistoryViewPageComponent } from './job-history-view-page.component';
import { JobHistoryViewTitleComponent } from './job-history-view-title.component';
import { OneJobHistoryViewBase } from './job-history-view.base';

interface Part {
  caption: string;
  path: string;
  rows: Resource<unknown[] | undefined>;
}

/** One finished job history: the remark, and the way to what was used, spent and written. */
@Component({
  selector: 'jobhistoryview',
  imports: [
    IonBadge,
    IonItem,
    IonItemDivider,
    IonLabel,
    IonList,
    IonListHeader,
    IonSpinner,
    JobHistoryViewPageComponent,
    JobHistoryViewTitleComponent,
    TranslatePipe,
  ],
  template: `
    <jobhistoryview-page [title]="title()" [data]="jobhistoryView" (back)="goBack()">
      @if (jobhistoryView.hasValue()) {
        <jobhistoryview-title
          [title]="'JobHistory.JobHistory' | translate"
          [jobhistoryView]="jobhistoryView.value()"
        />
        <ion-list-header>{{ 'JobHistory.Remarks' | translate }}</ion-list-header>
        <p class="remark">{{ jobhistoryView.value().remark }}</p>
      }
      <ion-list>
        <ion-item-divider />
        @for (part of parts(); track part.path) {
          <ion-item button [detail]="true" [disabled]="!count(part)" (click)="openBelow(part.path)">
            <ion-label class="ion-text-wrap">
              {{ part.caption | translate }}
              @if (isUnanswered(part.rows.error())) {
                <p>{{ 'JobHistory.NeedsConnection' | translate }}</p>
              }
            </ion-label>
            @if (part.rows.isLoading()) {
              <ion-spinner slot="end" aria-hidden="true" />
            } @else if (!part.rows.error()) {
              <ion-badge slot="end">{{ count(part) }}</ion-badge>
            }
          </ion-item>
        }
      </ion-list>
    </jobhistoryview-page>
  `,
  styles: `
    .remark {
      min-height: 6rem;
      margin: 0;
      padding: 0.75rem var(--gap);
      white-space: pre-wrap;
      overflow-wrap: anywhere;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewComponent extends OneJobHistoryViewBase {
  protected readonly isUnanswered = isUnanswered;
  private readonly userRights = inject(UserRightService);

  private readonly jobHistoryFormTemplatesAvailable = computed(() =>
    isVersionAtLeast(this.license()?.kolvaneVersion, '5.15.15'),
  );
  private readonly ownParts: Part[] = [
    {
      caption: 'JobHistory.ItemUsage',
      path: 'Items',
      rows: this.readPart(
        (history) => this.histories.loadJobHistoryItems(history),
        () => this.userRights.haveItemUserRights(),
      ),
    },
    {
      caption: 'Job.Resources',
      path: 'Resources',
      rows: this.readPart((history) => this.histories.loadJobHistoryResources(history)),
    },
    {
      caption: 'Job.Documents',
      path: 'Documents',
      rows: this.readPart((history) => this.histories.loadJobHistoryDocuments(history)),
    },
  ];
  private readonly forms: Part = {
    caption: 'Job.Forms',
    path: 'FormTemplates',
    rows: this.readPart(
      (history) => this.histories.loadJobHistoryFormTemplates(history),
      this.jobHistoryFormTemplatesAvailable,
    ),
  };
  protected readonly parts = computed(() =>
    this.jobHistoryFormTemplatesAvailable() ? [...this.ownParts, this.forms] : this.ownParts,
  );

  protected count({ rows }: Part): number {
    return rows.hasValue() ? rows.value().length : 0;
  }
}
