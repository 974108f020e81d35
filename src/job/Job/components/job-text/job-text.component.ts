import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { JobComponentBase } from '../job-component.base';
import { JobPartComponent } from '../job-part/job-part.component';

/** What is to be done on a job, in full. */
@Component({
  selector: 'job-text',
  imports: [IonListHeader, JobPartComponent, TranslatePipe],
  template: `
    <job-part [title]="title()" [isMissing]="isMissing()" (back)="goBack()">
      @if (dataAvailable()) {
        <h2 class="part-title">{{ title() }}</h2>
        <ion-list-header>{{ 'Job.JobText' | translate }}</ion-list-header>
        <p class="long-text">{{ job()?.text }}</p>
      }
    </job-part>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobTextComponent extends JobComponentBase {}
