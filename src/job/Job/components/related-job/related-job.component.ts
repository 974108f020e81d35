import { ChangeDetectionStrategy, Component } from '@angular/core';
import {
  IonBadge,
  IonItem,
  IonItemDivider,
  IonLabel,
  IonList,
  IonListHeader,
} from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { JobComponentBase } from '../job-component.base';
import { JobPartComponent } from '../job-part/job-part.component';

/** A job that belongs to a main job: what it is, its text and its documents. Work is registered elsewhere. */
@Component({
  selector: 'related-job',
  imports: [
    DateTextPipe,
    IonBadge,
    IonItem,
    IonItemDivider,
    IonLabel,
    IonList,
    IonListHeader,
    JobPartComponent,
    NoNamePipe,
    TranslatePipe,
  ],
  template: `
    <job-part [title]="title()" [isMissing]="isMissing()" (back)="goBack()">
      @if (dataAvailable() && job(); as job) {
        <ion-list>
          <ion-list-header>{{ 'Job.Information' | translate }}</ion-list-header>
          <ion-item>
            <ion-label class="ion-text-wrap">
              <p>{{ 'Component.Component' | translate }}</p>
              <h2>{{ job.componentNo | noname: job.componentName }}</h2>
            </ion-label>
          </ion-item>
          <ion-item>
            <ion-label>{{ 'Job.NextDate' | translate }}</ion-label>
            <span slot="end">{{ job.nextDate | dateText }}</span>
          </ion-item>
          <ion-item button detail (click)="open('JobText')">
            <ion-label class="ion-text-wrap">
              <p>{{ 'Job.JobText' | translate }}</p>
              {{ job.text }}
            </ion-label>
          </ion-item>
          <ion-item-divider />
          <ion-item button detail (click)="open('Documents')">
            <ion-label>{{ 'Document.Documents' | translate }}</ion-label>
            <ion-badge slot="end">{{ job.documents?.length ?? 0 }}</ion-badge>
          </ion-item>
        </ion-list>
      }
    </job-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RelatedJobComponent extends JobComponentBase {
  protected override goBack() {
    const mainJob = `JobList/${this.jobListGuid()}/Job/${this.jobGuid()}`;
    void this.navigation.NavigateMain(`${mainJob}/RelatedJobs`);
  }
}
