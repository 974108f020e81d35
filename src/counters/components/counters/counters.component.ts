/*
 * Shows counters as rows of the shared record list, each with its number, name, latest reading and
 * the date of that reading. The list gets `CounterService` as its source, and the row template
 * takes its type from `list.rows()`. A counter may lack a type, so the measuring unit is read with
 * `?.` and the row still renders.
 */
import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RecordListComponent } from '@/shared/components/record-list/record-list.component';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { WithUnitPipe } from '@/shared/pipes/with-unit.pipe';
import { CounterService } from '../../services/counter.service';

/** The counters of the selected unit. */
@Component({
  selector: 'counters',
  imports: [
    DateTextPipe,
    DecimalPipe,
    RecordListComponent,
    RowOfDirective,
    TranslatePipe,
    WithUnitPipe,
  ],
  template: `
    <oxa-record-list
      #list
      path="Counters"
      [estimatedHeight]="107"
      [keepsSelection]="true"
      [service]="service"
      [title]="'Counter.Counters' | translate"
    >
      <ng-template let-counter [rowOf]="list.rows()">
        <span class="title">{{ counter.counterNo }}</span>
        <span>{{ counter.name }}</span>
        <span class="quiet">
          {{ 'Counter.LatestReading' | translate | withUnit: counter.counterType?.measuringUnit }}:
          {{ counter.latestReading | number: '1.2-2' }}
        </span>
        <span class="quiet">
          {{ 'General.Date' | translate }}:
          {{ counter.latestReadingDate | dateText }}
        </span>
      </ng-template>
    </oxa-record-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CountersComponent {
  /**
   * This is the root instance that other code injects too, so a search made there before the list
   * opens is not lost.
   */
  protected readonly service = inject(CounterService);
}
