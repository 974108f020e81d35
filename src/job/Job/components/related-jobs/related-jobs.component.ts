import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { IonHeader, IonListHeader } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { ToolbarComponent } from '@/shared/components/oxa-toolbar.component';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import type { JobRow } from '../../model/job.entity';
import { JobComponentBase } from '../job-component.base';
import { JobThumbnail } from '../job-thumbnail/job-thumbnail.component';

/** The jobs that belong to a main job, in their order. */
@Component({
  selector: 'related-jobs',
  imports: [
    IonHeader,
    IonListHeader,
    JobThumbnail,
    RowOfDirective,
    ToolbarComponent,
    TranslatePipe,
    VirtualListComponent,
  ],
  template: `
    <ion-header>
      <oxa-toolbar [title]="title()" [showBackButton]="true" (back)="goBack()" />
    </ion-header>

    @if (dataAvailable()) {
      <ion-list-header>{{ 'Job.RelatedJobs' | translate }}</ion-list-header>
      @if (job()?.relatedJobs; as jobs) {
        <oxa-virtual-list [items]="jobs" [estimatedHeight]="125">
          <ng-template let-related [rowOf]="jobs">
            <job-thumbnail
              [job]="related"
              [currentJobGuid]="selectedJobGuid()"
              [showDistance]="false"
              (jobClicked)="onJobSelected($event)"
            />
          </ng-template>
        </oxa-virtual-list>
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RelatedJobsComponent extends JobComponentBase {
  protected readonly selectedJobGuid = signal<string | undefined>(undefined);

  protected override afterJobLoaded() {
    const jobs = this.job()?.relatedJobs ?? [];
    for (const job of jobs) this.jobService.populateStatusAndOverdueDays(job);
  }

  protected onJobSelected({ guid }: JobRow) {
    this.selectedJobGuid.set(guid);
    this.open(`RelatedJobs/${guid}`);
  }
}
