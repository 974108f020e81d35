/*
 * Shows one usage line as a place beside an amount field. The place is worked out from the line
 * entity, while the amount comes in as an input of its own and every edit goes out through an
 * output, so nothing here writes to the entity. Place and location are also joined into the label
 * of the amount field.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import type { JobHistoryItemEntity } from '../../model/job-history-item.entity';
import { AmountInputComponent } from '../amount-input/amount-input.component';

/** One place that an item comes from, and how much was taken there. */
@Component({
  selector: 'jobhistory-itemusage-line',
  imports: [AmountInputComponent, TranslatePipe],
  template: `
    <div>
      <strong>{{ warehouse() ?? ('Item.NotFromStock' | translate) }}</strong>
      @if (location(); as location) {
        <span>{{ location }}</span>
      }
    </div>
    <amount-input
      [label]="label()"
      [amount]="quantity()"
      [readOnly]="readOnly()"
      (amountChange)="quantityChange.emit($event)"
    />
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      align-items: center;
      justify-content: flex-end;
      gap: 0.25rem 0.75rem;
      min-width: 0;
      padding-block: 0.375rem;
    }

    /* Above the amount where large text leaves no room beside it. */
    div {
      flex: 1 1 5.5rem;
      min-width: 0;
      overflow-wrap: anywhere;
    }

    strong {
      display: block;
      font-weight: 600;
    }

    span {
      color: var(--text-quiet);
      font-size: 0.875rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class JobHistoryItemUsageLineComponent {
  readonly line = input.required<JobHistoryItemEntity>();
  /** The line's own; a line stays one object while its quantity changes. */
  readonly quantity = input<number | null>();
  readonly readOnly = input(false);
  /** The installation knows numbered places; otherwise a place is a free text. */
  readonly useSparePartLocation = input(false);

  readonly quantityChange = output<number | null>();

  private readonly noName = inject(NoNamePipe);
  private readonly translate = inject(TranslateService);

  /**
   * There are three outcomes. Without a warehouse it is undefined, and the template and the label
   * fall back to 'Item.NotFromStock'. With one it is the name, or the number where the name is
   * empty. With neither it is '', which ?? lets through, so the line does not claim to come from
   * outside the stock.
   */
  protected readonly warehouse = computed(() =>
    this.line().hasWarehouse()
      ? this.line().warehouse?.name || this.line().warehouse?.warehouseNo || ''
      : undefined,
  );
  /**
   * An empty result leaves the span out, as the template tests it for truth.
   */
  protected readonly location = computed(() => {
    const { location, locationNo, locationName } = this.line();
    return this.useSparePartLocation() ? this.noName.transform(locationNo, locationName) : location;
  });
  /**
   * Warehouse 'Main' with location 'A1' gives 'Main, A1'. Empty parts are filtered out first, so
   * 'Main' alone carries no trailing comma.
   */
  protected readonly label = computed(() => {
    const place = this.warehouse() ?? (this.translate.instant('Item.NotFromStock') as string);
    return [place, this.location()].filter(Boolean).join(', ');
  });
}
