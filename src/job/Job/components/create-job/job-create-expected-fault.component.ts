import { ChangeDetectionStrategy, Component } from '@angular/core';
import {
  IonContent,
  IonHeader,
  IonItem,
  IonItemOption,
  IonItemOptions,
  IonItemSliding,
  IonLabel,
  IonList,
  IonListHeader,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { AddButtonComponent } from '@/shared/components/add-button/add-button.component';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import type { JobEntity } from '../../model/job.entity';
import { removeExpectedFaultToCreateJob } from '../../services/job-draft';
import { JobComponentBase } from '../job-component.base';

/** What is expected to be wrong where a new job is to be done. */
@Component({
  selector: 'job-create-expectedfault',
  imports: [
    AddButtonComponent,
    IonContent,
    IonHeader,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    IonListHeader,
    NoNamePipe,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="goBack()" />
    </ion-header>
    @if (dataAvailable() && job(); as job) {
      <ion-content>
        <oxa-add-button
          [buttonText]="'Job.AddExpectedFault' | translate"
          [showAddButton]="true"
          (addClick)="open('ExpectedFault/Search')"
        />
        <ion-list>
          <ion-list-header>{{ 'Job.ExpectedFaults' | translate }}</ion-list-header>
          @for (fault of job.expectedFaults; track fault.guid) {
            <ion-item-sliding>
              <ion-item>
                <ion-label class="ion-text-wrap">
                  {{ fault.expectedFaultNo | noname: fault.name }}
                </ion-label>
              </ion-item>
              <ion-item-options>
                <ion-item-option color="danger" (click)="onDelete(job, fault.guid)">
                  {{ 'General.Delete' | translate }}
                </ion-item-option>
              </ion-item-options>
            </ion-item-sliding>
          }
        </ion-list>
      </ion-content>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobCreateExpectedFaultComponent extends JobComponentBase {
  protected override afterJobLoaded() {
    // The job has all that is shown.
  }

  protected onDelete(job: JobEntity, faultGuid: string) {
    removeExpectedFaultToCreateJob(job, faultGuid);
    this.job.set(job);
  }
}
