import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { startOfToday } from '@/tools/date-helpers';
import { DayInputComponent } from './day-input.component';
import { NumberInputComponent } from './number-input.component';
import { OxaInputItemComponent } from './oxa-input-item.component';

/** Where the user enters what a counter or a measuring point showed on a day. Its content: more rows. */
@Component({
  selector: 'oxa-reading-entry',
  imports: [
    DayInputComponent,
    IonList,
    IonListHeader,
    NumberInputComponent,
    OxaInputItemComponent,
    TranslatePipe,
  ],
  template: `
    <ion-list>
      <ion-list-header>{{ heading() }}</ion-list-header>
      <oxa-number-input
        [label]="label()"
        [missing]="missing()"
        [negative]="negative()"
        [placeholder]="'General.EnterValue' | translate"
        [value]="value()"
        (valueChange)="type($event)"
      />
      <oxa-day-input [day]="valueDate()" [yearsAhead]="yearsAhead()" (dayChange)="pick($event)" />
      <ng-content />
      <oxa-input-item
        [label]="'General.Remark' | translate"
        [placeholder]="'General.EnterRemark' | translate"
        [(value)]="remark"
      />
    </ion-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReadingEntryComponent {
  readonly heading = input.required<string>();
  /** Of the value. */
  readonly label = input.required<string>();
  readonly missing = input(false);
  readonly negative = input<'rarely' | 'usually'>('rarely');
  readonly yearsAhead = input(0);

  readonly value = model.required<string>();
  readonly valueDate = model.required<string>();
  readonly remark = model.required<string>();

  private pickedDay?: string;

  /** The page may have stayed open overnight, with the day on which it was opened. */
  protected type(value: string) {
    if (!this.value() && this.valueDate() !== this.pickedDay) this.valueDate.set(startOfToday());
    this.value.set(value);
  }

  protected pick(day: string) {
    this.pickedDay = day;
    this.valueDate.set(day);
  }
}
