import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { IonContent, IonHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { person } from 'ionicons/icons';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { JobComponentBase } from '../job-component.base';
import { type JobPart, JobPartListComponent } from '../job-part-list/job-part-list.component';

/** Who is planned to do the job. */
@Component({
  selector: 'job-resources',
  imports: [IonContent, IonHeader, JobPartListComponent, ToolbarComponent, TranslatePipe],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="goBack()" />
    </ion-header>

    @if (dataAvailable()) {
      <ion-content>
        <job-part-list
          [addText]="'Job.AddResource' | translate"
          [canEdit]="createMode()"
          [header]="'Job.Resources' | translate"
          [icon]="icon"
          [parts]="resources()"
          (add)="open('Resources/search')"
          (delete)="onDelete($event)"
        />
      </ion-content>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobResourcesComponent extends JobComponentBase {
  protected readonly icon = person;
  protected readonly resources = computed(() =>
    (this.job()?.resources ?? []).map(({ guid, resourceNo: no, resourceName: name }): JobPart => ({
      guid,
      no,
      name,
    })),
  );

  protected onDelete({ guid }: JobPart) {
    const job = this.job()!;
    job.resources = job.resources?.filter((resource) => resource.guid !== guid);
    this.job.set(job);
  }
}
