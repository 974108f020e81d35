import { DecimalPipe, formatNumber } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  inject,
  input,
  LOCALE_ID,
  output,
} from '@angular/core';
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
    @if (getComponentItemText(); as text) {
      <oxa-chip icon="./assets/images/componentQuantity.svg" [text]="text" />
    }
    @if (getEstimatedItemText(); as text) {
      <oxa-chip icon="./assets/images/estimatedQuantity.svg" [text]="text" />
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
  private readonly locale = inject(LOCALE_ID);
  protected readonly icons = { collapsed: chevronForward, expanded: chevronDown };

  protected onSelected() {
    const usage = this.itemUsage();
    usage.expanded = !usage.expanded;
  }

  protected onAmountChange(quantity: number | null, line: JobHistoryItemEntity) {
    line.quantity = quantity;
    this.amountChange.emit(line);
  }

  protected getComponentItemText(): string | undefined {
    const { item, componentQuantity } = this.itemUsage();
    return item.componentItem
      ? this.countItems('Item.ComponentItems', componentQuantity)
      : undefined;
  }

  protected getEstimatedItemText(): string | undefined {
    const { item, estimatedQuantity } = this.itemUsage();
    return item.expectedItem
      ? this.countItems('Item.EstimatedItems', estimatedQuantity)
      : undefined;
  }

  /** Nothing where none were counted: what the job expects does not count for the component as well. */
  private countItems(key: string, quantity: number | undefined): string | undefined {
    if (quantity === undefined) return undefined;
    const text = this.translate.instant(key) as string;
    return format(text, [formatNumber(quantity, this.locale, '1.0-9')]);
  }
}
