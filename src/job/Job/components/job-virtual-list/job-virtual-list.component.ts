import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { IonRange } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { RowOfDirective } from '@/shared/components/virtual-list/row-of.directive';
import { VirtualListComponent } from '@/shared/components/virtual-list/virtual-list.component';
import type { JobEntity } from '../../model/job.entity';
import { JobThumbnail } from '../job-thumbnail/job-thumbnail.component';

/** Any number of jobs as rows, and how far away they may be. It fills the room that its page leaves it. */
@Component({
  selector: 'job-virtual-list',
  imports: [IonRange, JobThumbnail, RowOfDirective, TranslatePipe, VirtualListComponent],
  templateUrl: './job-virtual-list.component.html',
  styleUrl: './job-virtual-list.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobVirtualListComponent {
  readonly dataAvailable = input(false);
  readonly jobs = input<readonly JobEntity[]>([]);
  readonly currentJobGuid = model<string>();
  readonly emptyListMessage = input<string>();

  readonly showDistance = input(false);
  readonly showDistanceSlider = input(false);
  readonly distanceSliderMinValue = input(1);
  readonly distanceSliderMaxValue = input(100);
  /** In kilometres. */
  readonly distanceSliderValue = model(100);

  readonly jobSelected = output<JobEntity>();

  protected onJobSelected(job: JobEntity) {
    this.currentJobGuid.set(job.guid);
    this.jobSelected.emit(job);
  }
}
