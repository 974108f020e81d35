import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon, IonItem, IonLabel } from '@ionic/angular';
import { DeletableRowComponent } from '@/shared/components/deletable-row.component';
import { person } from 'ionicons/icons';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { ManhourPipe } from '@/shared/pipes/manhour.pipe';
import type { JobHistoryResourceEntity } from '../../model/job-history-resource.entity';

/** Somebody's hours. */
@Component({
  selector: 'jobhistory-resource-item',
  imports: [DateTextPipe, DeletableRowComponent, IonIcon, IonItem, IonLabel, ManhourPipe],
  template: `
    <oxa-deletable-row [disabled]="!canEdit()" (delete)="delete.emit()">
      <ion-item
        [button]="canEdit()"
        [detail]="canEdit()"
        [class.quiet]="!canEdit()"
        (click)="onClick()"
      >
        <ion-icon slot="start" [icon]="icon" aria-hidden="true" />
        <ion-label>
          <h2>{{ jobHistoryResource().resourceNo }}</h2>
        </ion-label>
        <div slot="end">
          <strong>{{ jobHistoryResource().manhour | manhour }}</strong>
          @if (registerHoursOverDays()) {
            <span>{{ jobHistoryResource().resourceDoneDate | dateText }}</span>
          }
        </div>
      </ion-item>
    </oxa-deletable-row>
  `,
  styles: `
    div {
      display: flex;
      flex-direction: column;
      align-items: flex-end;
      font-size: 0.875rem;
    }

    strong {
      font-size: 1.125rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryResourceItemComponent {
  readonly jobHistoryResource = input.required<JobHistoryResourceEntity>();
  readonly registerHoursOverDays = input(false);
  readonly canEdit = input(false);

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly change = output<void>();
  readonly delete = output<void>();

  protected readonly icon = person;

  protected onClick() {
    if (this.canEdit()) this.change.emit();
  }
}
