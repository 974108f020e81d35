import { DatePipe, DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonItem, IonLabel, IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { DeletableRowComponent } from './deletable-row.component';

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
    DeletableRowComponent,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    TranslatePipe,
  ],
  template: `
    <ion-list>
      <ion-list-header>{{ heading() }}</ion-list-header>
      @for (reading of readings(); track reading.guid) {
        <oxa-deletable-row [disabled]="!canDelete()" (delete)="delete.emit(reading)">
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
        </oxa-deletable-row>
      } @empty {
        <p class="empty-row">{{ 'General.NothingHere' | translate }}</p>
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
