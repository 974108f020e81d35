import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonItem, IonLabel, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { FormatComponentStructurePipe } from '@/shared/pipes/component-structure.pipe';
import { DateTextPipe } from '@/shared/pipes/date-text.pipe';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { PlatformService } from '@/shared/services/platform.service';
import { JobHistoryView } from '../../model/job-history-view.model';
import { JobHistoryStatusPipe } from './job-history-status.pipe';

/** Which job was done when, and on what. */
@Component({
  selector: 'jobhistoryview-title',
  imports: [
    DateTextPipe,
    FormatComponentStructurePipe,
    IonItem,
    IonLabel,
    IonListHeader,
    JobHistoryStatusPipe,
    NoNamePipe,
    TranslatePipe,
  ],
  template: `
    @let history = jobhistoryView();
    <ion-list-header>{{ title() }}</ion-list-header>
    <ion-item>
      <ion-label class="ion-text-wrap">
        <h2>{{ history.liveJobNo | noname: history.liveJobName }}</h2>
        <p>
          {{ 'Job.Done' | translate }}:
          {{ history.linkDate | dateText }}
        </p>
        <p>{{ 'General.Status' | translate }}: {{ history.status | jobHistoryStatus }}</p>
      </ion-label>
    </ion-item>
    <ion-item>
      <img slot="start" src="./assets/images/component.svg" alt="" />
      <ion-label class="ion-text-wrap">
        {{ history.liveComponentNo | noname: history.liveComponentName }}
        <p>{{ history.componentNameStructure | componentstructure: maxStrucureLength }}</p>
      </ion-label>
    </ion-item>
  `,
  styles: `
    img {
      width: 2rem;
      height: 2rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryViewTitleComponent {
  readonly title = input('');
  readonly jobhistoryView = input(new JobHistoryView());

  protected readonly maxStrucureLength = inject(PlatformService).isPhone() ? 50 : 100;
}
