import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonItem, IonLabel } from '@ionic/angular';
import { DeletableRowComponent } from '@/shared/components/deletable-row.component';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import type { JobHistoryResponseEntity } from '../../model/job-history-response.entity';

/** Somebody's remark. `disabled`: it cannot be deleted, but always be opened. */
@Component({
  selector: 'jobhistory-response-thumbnail',
  imports: [DateTextPipe, DeletableRowComponent, IonItem, IonLabel],
  template: `
    <oxa-deletable-row [disabled]="disabled()" (delete)="delete.emit()">
      <ion-item button detail (click)="selected.emit()">
        <ion-label class="ion-text-wrap">
          <p class="head">
            <span>{{ response().userNo }}</span>
            <span>{{ response().createDate | dateText: 'short' }}</span>
          </p>
          <span class="text">{{ response().text }}</span>
        </ion-label>
      </ion-item>
    </oxa-deletable-row>
  `,
  styles: `
    .head {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      column-gap: 0.75rem;
    }

    .text {
      font-size: 1rem;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryResponseThumbnailComponent {
  readonly response = input.required<JobHistoryResponseEntity>();
  readonly disabled = input(false);

  readonly selected = output<void>();
  readonly delete = output<void>();
}
