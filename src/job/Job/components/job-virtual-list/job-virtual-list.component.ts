import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  input,
  model,
  output,
  viewChild,
  viewChildren,
} from '@angular/core';
import { IonRange } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { injectVirtualizer } from '@tanstack/angular-virtual';
import type { JobEntity } from '../../model/job.entity';
import { JobThumbnail } from '../job-thumbnail/job-thumbnail.component';

const ESTIMATED_ROW_HEIGHT = 125;
/** Rows made beyond each edge: enough that a fast swipe does not outrun them. */
const ROWS_AHEAD = 12;

/** Any number of jobs as rows; only those on view exist. It fills the room that its page leaves it. */
@Component({
  selector: 'job-virtual-list',
  imports: [IonRange, JobThumbnail, TranslatePipe],
  templateUrl: './job-virtual-list.component.html',
  styleUrl: './job-virtual-list.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobVirtualListComponent {
  readonly dataAvailable = input(false);
  readonly jobs = input<JobEntity[]>([]);
  readonly currentJobGuid = model<string>();
  readonly emptyListMessage = input<string>();

  readonly showDistance = input(false);
  readonly showDistanceSlider = input(false);
  readonly distanceSliderMinValue = input(1);
  readonly distanceSliderMaxValue = input(100);
  /** In kilometres. */
  readonly distanceSliderValue = model(100);

  readonly jobSelected = output<JobEntity>();

  private readonly scroller = viewChild<ElementRef<HTMLElement>>('scroller');
  private readonly rows = viewChildren<string, ElementRef<HTMLElement>>('row', {
    read: ElementRef,
  });

  protected readonly virtualizer = injectVirtualizer<HTMLElement, HTMLElement>(() => ({
    scrollElement: this.scroller(),
    count: this.jobs().length,
    estimateSize: () => ESTIMATED_ROW_HEIGHT,
    overscan: ROWS_AHEAD,
    getItemKey: (index) => this.jobs()[index].guid,
    // New rows are measured as they are drawn. Answering a later change at once would make the
    // browser report an endless loop.
    useAnimationFrameWithResizeObserver: true,
  }));

  constructor() {
    // Rows differ in height: one has a long path, the next a mark.
    afterRenderEffect(() => {
      for (const row of this.rows()) this.virtualizer.measureElement(row.nativeElement);
    });
  }

  protected onJobSelected(job: JobEntity) {
    this.currentJobGuid.set(job.guid);
    this.jobSelected.emit(job);
  }
}
