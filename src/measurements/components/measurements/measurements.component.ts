import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { RecordListComponent } from '@/shared/components/record-list/record-list.component';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { MeasurementService } from '../../services/measurement.service';

/** The measuring points of the selected unit. */
@Component({
  selector: 'measurements',
  imports: [RecordListComponent, RowOfDirective, TranslatePipe],
  template: `
    <oxa-record-list
      #list
      path="Measurements"
      [estimatedHeight]="68"
      [service]="service"
      [title]="'Measurement.Measurements' | translate"
    >
      <ng-template let-measurement [rowOf]="list.rows()">
        <span class="title">{{ measurement.measurementNo }}</span>
        <span class="quiet">{{ measurement.name }}</span>
      </ng-template>
    </oxa-record-list>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MeasurementsComponent {
  protected readonly service = inject(MeasurementService);
}
