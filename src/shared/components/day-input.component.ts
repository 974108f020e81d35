import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  inject,
  input,
  model,
} from '@angular/core';
import { IonItem, IonLabel, ModalController } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { toRecordDate } from '@/tools/date-helpers';
import { DayPickerComponent } from './day-picker.component';

/** A row with a day to pick: `[(day)]` is its start, as records hold it. */
@Component({
  selector: 'oxa-day-input',
  imports: [DateTextPipe, IonItem, IonLabel, TranslatePipe],
  template: `
    <ion-item button detail (click)="pick()">
      <ion-label>{{ 'General.Date' | translate }}</ion-label>
      <span slot="end">{{ day() | dateText }}</span>
    </ion-item>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayInputComponent {
  readonly day = model.required<string>();
  /** How far ahead the day may lie. */
  readonly yearsAhead = input(0);

  private readonly modals = inject(ModalController);
  private readonly life = inject(DestroyRef);

  protected async pick() {
    const picked = await DayPickerComponent.show(this.modals, this.day(), this.yearsAhead());
    if (picked && !this.life.destroyed) this.day.set(toRecordDate(picked));
  }
}
