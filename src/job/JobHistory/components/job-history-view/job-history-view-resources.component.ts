import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonIcon, IonItem, IonLabel } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { person } from 'ionicons/icons';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { isNullOrUndefined } from '@/tools/values';
import type { JobHistoryResourceView } from '../../model/job-history-view.model';
import { JobHistoryViewPartComponent } from './job-history-view-part.component';
import { OneJobHistoryViewBase } from './job-history-view.base';

/** Who worked on a finished job, and what it cost. */
@Component({
  selector: 'jobhistoryview-resources',
  imports: [
    DecimalPipe,
    IonIcon,
    IonItem,
    IonLabel,
    JobHistoryViewPartComponent,
    NoNamePipe,
    TranslatePipe,
  ],
  template: `
    <jobhistoryview-part
      [title]="title()"
      [jobhistoryView]="jobhistoryView"
      [header]="'Job.Resources' | translate"
      [rows]="jobHistoryResources"
      (back)="goBack()"
    >
      @if (jobHistoryResources.hasValue()) {
        @for (resource of jobHistoryResources.value(); track resource.guid) {
          <ion-item>
            <ion-icon slot="start" [icon]="icon" aria-hidden="true" />
            <ion-label class="ion-text-wrap">
              <h2>{{ resource.resourceNo | noname: resource.resourceName }}</h2>
              @for (figure of listFigures(resource); track figure.caption) {
                <div>
                  <span>{{ figure.caption | translate }}:</span>
                  <span>{{ figure.value | number: '1.2-2' }} {{ figure.unit }}</span>
                </div>
              }
            </ion-label>
          </ion-item>
        }
      }
    </jobhistoryview-part>
  `,
  styles: `
    div {
      display: flex;
      justify-content: space-between;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewResourcesComponent extends OneJobHistoryViewBase {
  protected readonly jobHistoryResources = this.readPart((history) =>
    this.histories.loadJobHistoryResources(history),
  );
  protected readonly icon = person;

  /** Only what the server tells: nothing is known of a cost that is missing. */
  protected listFigures({
    manhour,
    resourceRate,
    externalCosts,
    totalCosts,
  }: JobHistoryResourceView) {
    const figures = [
      { caption: 'Job.ManHours', value: manhour, unit: '' },
      { caption: 'Job.Rate', value: resourceRate?.value, unit: resourceRate?.currencyNo },
      {
        caption: 'Job.ExternalCosts',
        value: externalCosts?.value,
        unit: externalCosts?.currencyNo,
      },
      { caption: 'Job.TotalCosts', value: totalCosts?.value, unit: totalCosts?.currencyNo },
    ];
    return figures.filter(({ value }) => !isNullOrUndefined(value));
  }
}
