import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { removeExpectedFaultToCreateJob } from '../../services/job-draft';
import { JobComponentBase } from '../job-component.base';
import { type JobPart, JobPartListComponent } from '../job-part-list/job-part-list.component';

/** What is expected to be wrong where a new job is to be done. */
@Component({
  selector: 'job-create-expectedfault',
  imports: [IonContent, IonHeader, JobPartListComponent, ToolbarComponent, TranslatePipe],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="goBack()" />
    </ion-header>

    @if (dataAvailable()) {
      <ion-content>
        <job-part-list
          [addText]="'Job.AddExpectedFault' | translate"
          [canEdit]="true"
          [header]="'Job.ExpectedFaults' | translate"
          [parts]="expectedFaults()"
          (add)="open('ExpectedFault/Search')"
          (delete)="onDelete($event)"
        />
      </ion-content>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobCreateExpectedFaultComponent extends JobComponentBase {
  protected readonly expectedFaults = computed(() =>
    (this.job()?.expectedFaults ?? []).map(({ guid, expectedFaultNo: no, name }): JobPart => ({
      guid,
      no,
      name,
    })),
  );

  protected onDelete({ guid }: JobPart) {
    const job = this.job()!;
    removeExpectedFaultToCreateJob(job, guid);
    this.job.set(job);
  }
}
