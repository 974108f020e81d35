import { DatePipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonItem, IonItemOption, IonItemOptions, IonItemSliding, IonLabel } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import type { JobHistoryResponseEntity } from '../../model/job-history-response.entity';

/** Somebody's remark. `disabled`: it cannot be deleted, but always be opened. */
@Component({
  selector: 'jobhistory-response-thumbnail',
  imports: [
    DatePipe,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    TranslatePipe,
  ],
  template: `
    <ion-item-sliding [disabled]="disabled()">
      <ion-item button detail (click)="selected.emit()">
        <ion-label class="ion-text-wrap">
          <p class="head">
            <span>{{ response().userNo }}</span>
            <span>{{ response().createDate | date: 'short' : 'UTC' }}</span>
          </p>
          <span class="text">{{ response().text }}</span>
        </ion-label>
      </ion-item>
      <ion-item-options side="end">
        <ion-item-option color="danger" (click)="delete.emit()">
          {{ 'General.Delete' | translate }}
        </ion-item-option>
      </ion-item-options>
    </ion-item-sliding>
  `,
  styles: `
    .head {
      display: flex;
      justify-content: space-between;
      gap: 0.75rem;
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
