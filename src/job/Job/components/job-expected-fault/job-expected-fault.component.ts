import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonItem, IonLabel, IonList, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { JobComponentBase } from '../job-component.base';
import { JobPartComponent } from '../job-part/job-part.component';

/** The faults that may be found on a job. */
@Component({
  selector: 'job-expected-fault',
  imports: [IonItem, IonLabel, IonList, IonListHeader, JobPartComponent, NoNamePipe, TranslatePipe],
  template: `
    <job-part [title]="title()" [isMissing]="isMissing()" (back)="goBack()">
      @if (dataAvailable()) {
        <ion-list>
          <ion-list-header>{{ 'Job.ExpectedFaults' | translate }}</ion-list-header>
          @for (fault of job()?.expectedFaults; track fault.guid) {
            <ion-item>
              <ion-label class="ion-text-wrap">
                <h2>{{ fault.expectedFaultNo | noname: fault.name }}</h2>
              </ion-label>
            </ion-item>
          }
        </ion-list>
      }
    </job-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobExpectedFaultComponent extends JobComponentBase {}
