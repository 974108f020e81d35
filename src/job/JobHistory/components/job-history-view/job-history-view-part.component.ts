import {
  booleanAttribute,
  ChangeDetectionStrategy,
  Component,
  input,
  output,
  type Resource,
} from '@angular/core';
import { IonLabel, IonListHeader, IonSpinner } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { JobHistoryView } from '../../model/job-history-view.model';
import { JobHistoryViewPageComponent } from './job-history-view-page.component';
import { JobHistoryViewTitleComponent } from './job-history-view-title.component';
import { NotFetchedPipe } from './not-fetched.pipe';

/** The frame of a screen with one part of a job history; its rows stand inside it. */
@Component({
  selector: 'jobhistoryview-part',
  imports: [
    IonLabel,
    IonListHeader,
    IonSpinner,
    JobHistoryViewPageComponent,
    JobHistoryViewTitleComponent,
    NotFetchedPipe,
    TranslatePipe,
  ],
  template: `
    <jobhistoryview-page [title]="title()" [data]="jobhistoryView()" (back)="back.emit()">
      @if (jobhistoryView().hasValue()) {
        <jobhistoryview-title
          [title]="'JobHistory.JobHistory' | translate"
          [jobhistoryView]="jobhistoryView().value()!"
        />
      }
      <section>
        <ion-list-header>
          <ion-label>{{ header() }}</ion-label>
          @if (rows().isLoading()) {
            <ion-spinner aria-hidden="true" />
          } @else if (showTotal() && rows().hasValue()) {
            <span>{{ 'General.Total' | translate }}: {{ rows().value()?.length }}</span>
          }
        </ion-list-header>
        <ng-content />
      </section>
      @if (rows().error(); as failure) {
        <p class="empty-hint">{{ failure | notFetched }}</p>
      } @else if (rows().value()?.length === 0) {
        <p class="empty-row">{{ 'General.NothingHere' | translate }}</p>
      }
    </jobhistoryview-page>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewPartComponent {
  readonly title = input('');
  readonly jobhistoryView = input.required<Resource<JobHistoryView | undefined>>();
  readonly header = input('');
  readonly rows = input.required<Resource<unknown[] | undefined>>();
  readonly showTotal = input(false, { transform: booleanAttribute });

  readonly back = output<void>();
}
