import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslateService } from '@ngx-translate/core';
import { chevronDown, chevronForward } from 'ionicons/icons';
import { OxaChipComponent } from '@/shared/components/oxa-chip.component';
import { format } from '@/tools/texts';
import type { JobHistoryItemEntity } from '../../model/job-history-item.entity';
import type { JobHistoryItemUsage } from '../../model/job-history-item-usage';
import { JobHistoryItemUsageLineComponent } from '../job-history-item-usage-line/job-history-item-usage-line.component';

/** One hit of many: plain markup, so that a long list can measure it as soon as it is drawn. */
@Component({
  selector: 'item-search-row',
  imports: [DecimalPipe, IonIcon, JobHistoryItemUsageLineComponent, OxaChipComponent],
  template: `
    <button type="button" [attr.aria-expanded]="itemUsage().expanded" (click)="onSelected()">
      <ion-icon
        [icon]="itemUsage().expanded ? icons.expanded : icons.collapsed"
        aria-hidden="true"
      />
      <span class="item">
        <strong>{{ itemUsage().item.itemNo }}</strong>
        <span>{{ itemUsage().item.name }}</span>
      </span>
      <strong class="total">{{ itemUsage().total | number: '1.2-2' }}</strong>
    </button>
    @if (itemUsage().item.componentItem) {
      <oxa-chip icon="./assets/images/componentQuantity.svg" [text]="getComponentItemText()" />
    }
    @if (itemUsage().item.expectedItem) {
      <oxa-chip icon="./assets/images/estimatedQuantity.svg" [text]="getEstimatedItemText()" />
    }
    @if (itemUsage().expanded) {
      @for (line of itemUsage().usageList; track line.guid) {
        <jobhistory-itemusage-line
          [line]="line"
          [quantity]="line.quantity"
          [useSparePartLocation]="useSparePartLocation()"
          (quantityChange)="onAmountChange($event, line)"
        />
      }
    }
  `,
  styleUrl: './item-search-row.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemSearchRowComponent {
  readonly itemUsage = input.required<JobHistoryItemUsage>();
  readonly useSparePartLocation = input(false);

  /** The new amount stands on the line already. */
  readonly amountChange = output<JobHistoryItemEntity>();

  private readonly translate = inject(TranslateService);
  protected readonly icons = { collapsed: chevronForward, expanded: chevronDown };

  protected onSelected() {
    const usage = this.itemUsage();
    usage.expanded = !usage.expanded;
  }

  protected onAmountChange(quantity: number | null, line: JobHistoryItemEntity) {
    line.quantity = quantity;
    this.amountChange.emit(line);
  }

  protected getComponentItemText(): string {
    return this.countItems('Item.ComponentItems', this.itemUsage().componentQuantity);
  }

  protected getEstimatedItemText(): string {
    return this.countItems('Item.EstimatedItems', this.itemUsage().estimatedQuantity);
  }

  /** What the job expects does not count for the component as well. */
  private countItems(key: string, quantity = 0): string {
    return format(this.translate.instant(key) as string, [quantity]);
  }
}
