/*
 * Turns what the user does in the row of one item into events for the parent. The expanded flag
 * and a new amount are written straight onto the objects that were passed in, then announced, so
 * storing and counting are left to the listener. A deletion is announced line by line, and the row
 * reports itself empty once no undeleted line remains.
 */
import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon, IonItem, IonLabel } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { DeletableRowComponent } from '@/shared/components/deletable-row.component';
import { chevronDown, chevronForward } from 'ionicons/icons';
import { OxaChipComponent } from '@/shared/components/oxa-chip.component';
import type { JobHistoryItemEntity } from '../../model/job-history-item.entity';
import type { JobHistoryItemUsage } from '../../model/job-history-item-usage';
import { withoutDeleted } from '../../services/job-history-totals';
import { JobHistoryItemUsageLineComponent } from '../job-history-item-usage-line/job-history-item-usage-line.component';

/** What was used of one item; a tap opens the places that it came from. */
@Component({
  selector: 'jobhistory-itemusage-thumbnail',
  imports: [
    DecimalPipe,
    DeletableRowComponent,
    IonIcon,
    IonItem,
    IonLabel,
    JobHistoryItemUsageLineComponent,
    OxaChipComponent,
    TranslatePipe,
  ],
  templateUrl: './job-history-item-usage-thumbnail.component.html',
  styleUrl: './job-history-item-usage-thumbnail.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryItemUsageThumbnailComponent {
  readonly itemUsage = input.required<JobHistoryItemUsage>();
  readonly readOnly = input(false);
  readonly useSparePartLocation = input(false);
  readonly disableSlider = input(false);

  /** The new amount stands on the line already. */
  readonly amountChange = output<JobHistoryItemEntity>();
  readonly delete = output<JobHistoryItemEntity>();
  /** Its last line was deleted. */
  readonly usageChange = output<void>();
  readonly expandedChange = output<JobHistoryItemUsage>();

  protected readonly icons = { collapsed: chevronForward, expanded: chevronDown };

  /**
   * The flag is kept on the usage object and not in this component, so the parent receives it with
   * the event.
   */
  protected onSelected() {
    const usage = this.itemUsage();
    usage.expanded = !usage.expanded;
    this.expandedChange.emit(usage);
  }

  /**
   * The line has to carry the new amount before the event goes out, because the listener gets the
   * line alone and no quantity. A null is written like a number.
   */
  protected onAmountChange(quantity: number | null, line: JobHistoryItemEntity) {
    line.quantity = quantity;
    this.amountChange.emit(line);
  }

  /**
   * Lines that are deleted already are not announced a second time.
   */
  protected onDeleteAll() {
    for (const line of withoutDeleted(this.itemUsage().usageList)) this.onDeleteSingle(line);
  }

  /**
   * An output calls its listeners synchronously, so the check sees what the parent changed on the
   * line before its first wait. If the check came before the emit, the last line would still count
   * and usageChange would never follow it.
   */
  protected onDeleteSingle(line: JobHistoryItemEntity) {
    this.delete.emit(line);
    if (withoutDeleted(this.itemUsage().usageList).length === 0) this.usageChange.emit();
  }
}
