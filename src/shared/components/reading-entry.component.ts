import { ChangeDetectionStrategy, Component, input, model } from '@angular/core';
import { IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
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
        [(value)]="value"
      />
      <oxa-day-input [yearsAhead]="yearsAhead()" [(day)]="valueDate" />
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
}
