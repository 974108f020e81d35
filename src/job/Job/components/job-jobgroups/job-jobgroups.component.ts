import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { JobComponentBase } from '../job-component.base';
import { type JobPart, JobPartListComponent } from '../job-part-list/job-part-list.component';

/** The groups to which the job belongs. */
@Component({
  selector: 'job-jobgroups',
  imports: [IonContent, IonHeader, JobPartListComponent, ToolbarComponent, TranslatePipe],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="goBack()" />
    </ion-header>

    @if (dataAvailable()) {
      <ion-content>
        <job-part-list
          [addText]="'Job.AddJobGroup' | translate"
          [canEdit]="createMode()"
          [header]="'JobGroup.JobGroups' | translate"
          [parts]="jobGroups()"
          (add)="open('JobGroups/search')"
          (delete)="onDelete($event)"
        />
      </ion-content>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobJobGroupsComponent extends JobComponentBase {
  protected readonly jobGroups = computed(() =>
    (this.job()?.jobGroups ?? []).map(({ guid, jobGroupNo: no, jobGroupName: name }): JobPart => ({
      guid,
      no,
      name,
    })),
  );

  protected onDelete({ guid }: JobPart) {
    const job = this.job()!;
    job.jobGroups = job.jobGroups?.filter((jobGroup) => jobGroup.guid !== guid);
    this.job.set(job);
  }
}
