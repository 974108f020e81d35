import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input, linkedSignal, output } from '@angular/core';
import { IonIcon, IonItem, IonLabel } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { arrowDownCircleOutline, arrowForwardCircleOutline } from 'ionicons/icons';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import type { JobItemUsage } from '../../model/job-item-usage';

/** One planned item with its total; a tap shows the places that it is to be taken from. */
@Component({
  selector: 'job-itemusage-thumbnail',
  imports: [DecimalPipe, IonIcon, IonItem, IonLabel, NoNamePipe, TranslatePipe],
  templateUrl: './job-itemusage-thumbnail.component.html',
  styleUrl: './job-itemusage-thumbnail.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobItemUsageThumbnailComponent {
  readonly itemUsage = input.required<JobItemUsage>();
  readonly readOnly = input(false);
  readonly useSparePartLocation = input<boolean | null>();

  readonly expandedChange = output<JobItemUsage>();

  protected readonly expanded = linkedSignal(() => this.itemUsage().expanded);
  protected readonly icons = { open: arrowDownCircleOutline, closed: arrowForwardCircleOutline };

  protected onSelected() {
    const usage = this.itemUsage();
    // The host keeps the record, and with it what was open.
    usage.expanded = !usage.expanded;
    this.expanded.set(usage.expanded);
    this.expandedChange.emit(usage);
  }
}
