import { DatePipe, DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import {
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonList,
  IonListHeader,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';

/** What a counter or a measuring point showed on a day. */
export interface ShownReading {
  guid?: string;
  value?: number | string | null;
  valueDate?: string | null;
  readingPeriod?: string | null;
  remark?: string | null;
}

/** Readings under a heading; those that the server does not have yet can be swiped away. */
@Component({
  selector: 'oxa-readings',
  imports: [
    DatePipe,
    DecimalPipe,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    IonListHeader,
    TranslatePipe,
  ],
  template: `
    <ion-list>
      <ion-list-header>{{ heading() }}</ion-list-header>
      @for (reading of readings(); track reading.guid) {
        <ion-item-sliding [disabled]="!canDelete()">
          <ion-item>
            <ion-label class="ion-text-wrap">
              <h3>{{ reading.valueDate | date: 'shortDate' : 'UTC' }}</h3>
              @if (reading.readingPeriod) {
                <p>{{ reading.readingPeriod }}</p>
              }
              @if (reading.remark) {
                <p>{{ reading.remark }}</p>
              }
            </ion-label>
            <strong slot="end">{{ reading.value | number: digits() }} {{ unit() }}</strong>
          </ion-item>
          <ion-item-options side="end">
            <ion-item-option color="danger" (click)="delete.emit(reading)">
              {{ 'General.Delete' | translate }}
            </ion-item-option>
          </ion-item-options>
        </ion-item-sliding>
      }
    </ion-list>
  `,
  styles: `
    h3 {
      white-space: nowrap;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReadingsComponent<Reading extends ShownReading> {
  readonly heading = input.required<string>();
  readonly readings = input.required<readonly Reading[]>();
  readonly unit = input<string | null>();
  /** As the number formatter takes them; as many decimals as there are, when left out. */
  readonly digits = input('1.0-10');
  readonly canDelete = input(false);
  readonly delete = output<Reading>();
}
