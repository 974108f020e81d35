import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IonItem, IonLabel, IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ChangeLogService } from '@/shared/changeLog/services/change-log.service';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { DeletableRowComponent } from './deletable-row.component';

/** What a counter or a measuring point showed on a day. */
export interface ShownReading {
  guid?: string;
  value?: number | string | null;
  valueDate?: string | null;
  readingPeriod?: string | null;
  remark?: string | null;
}

/** Readings under a heading; those that the server does not have yet can be deleted. */
@Component({
  selector: 'oxa-readings',
  imports: [
    DateTextPipe,
    DecimalPipe,
    DeletableRowComponent,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    TranslatePipe,
  ],
  template: `
    <ion-list [attr.aria-live]="canDelete() ? 'polite' : null">
      <ion-list-header>{{ heading() }}</ion-list-header>
      @for (reading of readings(); track reading.guid) {
        <oxa-deletable-row #row [disabled]="!canDelete()" (delete)="onDelete(reading)">
          <ion-item [button]="canDelete()" [detail]="false" (click)="row.ask()">
            <ion-label class="ion-text-wrap">
              <h3>{{ reading.valueDate | dateText }}</h3>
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

  private readonly changeLog = inject(ChangeLogService);
  private readonly alerts = inject(AlertService);
  private readonly translate = inject(TranslateService);

  /** One that was on its way may have arrived, and would count twice when it is entered anew. */
  protected async onDelete(reading: Reading) {
    const changes = await this.changeLog.getPendingOf(reading.guid ?? '');
    const question = this.translate.instant('Changes.MayBeInOffice') as string;
    const isMeant =
      !changes.some(({ syncLock }) => syncLock) ||
      (await this.alerts.showConfirmationDialog(undefined, question));
    if (isMeant) this.delete.emit(reading);
  }
}
