import { ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { IonButton, IonRange } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import { readAll, type Rows } from '@/tools/found-rows';
import { OneAtATime } from '@/tools/one-at-a-time';
import type { JobRow } from '../../model/job.entity';
import { ShowJobsOnMapState } from '../../model/show-jobs-on-map-state';
import { JobService } from '../../services/job.service';
import { JobsOnMapService } from '../../services/jobs-on-map.service';
import { JobThumbnail } from '../job-thumbnail/job-thumbnail.component';

/** Any number of jobs as rows, and how far away they may be. It fills the room that its page leaves it. */
@Component({
  selector: 'job-virtual-list',
  imports: [IonButton, IonRange, JobThumbnail, RowOfDirective, TranslatePipe, VirtualListComponent],
  templateUrl: './job-virtual-list.component.html',
  styleUrl: './job-virtual-list.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobVirtualListComponent {
  readonly dataAvailable = input(false);
  /** Of the job list, or the one that stands for the jobs nearby: the map leads back there. */
  readonly guid = input<string>();
  readonly jobs = input<Rows<JobRow>>([]);
  private readonly jobService = inject(JobService);
  /** On a phone the list is made anew when the user comes back from the job. */
  readonly currentJobGuid = model(this.jobService.lastOpenedGuid);
  readonly emptyListMessage = input<string>();

  readonly showDistance = input(false);
  readonly showDistanceSlider = input(false);
  readonly distanceSliderMinValue = input(1);
  readonly distanceSliderMaxValue = input(100);
  /** In kilometres. */
  readonly distanceSliderValue = model(100);

  readonly jobSelected = output<JobRow>();

  private readonly map = inject(JobsOnMapService);
  private readonly opening = new OneAtATime();

  protected onShowJobsOnMap() {
    const radius = this.showDistanceSlider() ? this.distanceSliderValue() * 1000 : undefined;
    return this.opening.run(async () => {
      const jobs = await readAll(this.jobs());
      await this.map.show(new ShowJobsOnMapState(jobs, this.guid(), radius));
    });
  }

  protected onJobSelected(job: JobRow) {
    this.currentJobGuid.set(job.guid);
    this.jobService.lastOpenedGuid = job.guid;
    this.jobSelected.emit(job);
  }
}
