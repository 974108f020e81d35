import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonItem, IonLabel, IonList } from '@ionic/angular';
import { JobHistoriesItemComponent } from '@/job/JobHistory/components/job-histories-item/job-histories-item.component';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { JobComponentBase } from '../job-component.base';
import { JobPartComponent } from '../job-part/job-part.component';

/** The component that a job is done on, and the way to all that was done on it before. */
@Component({
  selector: 'job-component',
  imports: [IonItem, IonLabel, IonList, JobHistoriesItemComponent, JobPartComponent, NoNamePipe],
  template: `
    <job-part [title]="title()" [isMissing]="isMissing()" (back)="goBack()">
      @if (dataAvailable() && job(); as job) {
        <ion-list>
          <ion-item>
            <img slot="start" src="./assets/images/component.svg" alt="" />
            <ion-label class="ion-text-wrap">
              <h2>{{ job.componentNo | noname: job.componentName }}</h2>
              <p>{{ job.componentNameStructure }}</p>
            </ion-label>
          </ion-item>
          <job-histories-item
            [owner]="{ componentNo: job.componentNo, unitGuid: job.unitGuid }"
            (selected)="open('Component/ComponentJobHistoryView')"
          />
        </ion-list>
      }
    </job-part>
  `,
  styles: `
    img {
      width: 2rem;
      height: 2rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobComponentComponent extends JobComponentBase {}
