import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import {
  IonBadge,
  IonButton,
  IonCard,
  IonIcon,
  IonInput,
  IonItem,
  IonSegment,
  IonSegmentButton,
} from '@ionic/angular';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ellipsisHorizontal, helpCircleOutline } from 'ionicons/icons';
import type { ItemWarehouseEntity } from '@/job/item/model/item-warehouse.entity';
import type { ItemEntity } from '@/job/item/model/item.entity';
import { NumberInputComponent } from '@/shared/components/number-input.component';
import { ClearButtonNameDirective } from '@/shared/directives/clear-button-name.directive';
import { NoNamePipe } from '@/shared/pipes/noname.pipe';
import { AlertService } from '@/shared/services/alert.service';
import { TypedNumberService } from '@/shared/services/typed-number.service';
import { NumberHelper } from '@/tools/number-helper';
import { OneAtATime } from '@/tools/one-at-a-time';
import { isTrue } from '@/tools/values';
import type {
  StockAdjustmentEntity,
  StockAdjustmentType,
} from '../../model/stock-adjustment.entity';
import { StockAdjustmentService } from '../../services/stock-adjustment.service';
import { StockService } from '../../services/stock.service';
import { OxaStockInfoHeaderComponent } from '../oxa-stock-info-header.component';

/** The stock of an item at one place, which the user can write down, count or write up. */
@Component({
  selector: 'stock-adjustment-card',
  imports: [
    ClearButtonNameDirective,
    IonBadge,
    IonButton,
    IonCard,
    IonIcon,
    IonInput,
    IonItem,
    IonSegment,
    IonSegmentButton,
    NoNamePipe,
    NumberInputComponent,
    OxaStockInfoHeaderComponent,
    TranslatePipe,
  ],
  templateUrl: './stock-adjustment-card.component.html',
  styleUrl: './stock-adjustment-card.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StockAdjustmentCardComponent {
  readonly item = input.required<ItemEntity>();
  readonly line = input.required<ItemWarehouseEntity>();
  readonly descriptionMandatory = input(false);

  /** The line's new stock. */
  readonly adjusted = output<number>();
  readonly menuOpened = output<Event>();

  private readonly adjustments = inject(StockAdjustmentService);
  private readonly stock = inject(StockService);
  private readonly alerts = inject(AlertService);
  private readonly typedNumbers = inject(TypedNumberService);
  private readonly translate = inject(TranslateService);

  protected readonly types: { type: StockAdjustmentType; caption: string }[] = [
    { type: 'WriteDownStock', caption: 'Stock.WriteDown' },
    { type: 'StockTake', caption: 'Stock.Stocktake' },
    { type: 'WriteUpStock', caption: 'Stock.WriteUp' },
  ];
  protected readonly icons = { menu: ellipsisHorizontal, help: helpCircleOutline };

  protected readonly canAdjustStock = computed(() => this.stock.canAdjustStock(this.item()));
  protected readonly adjustment = linkedSignal(() => this.newAdjustment());
  protected readonly type = signal<StockAdjustmentType>('WriteDownStock');
  protected readonly quantity = signal('');
  protected readonly description = signal('');

  private readonly taps = new OneAtATime();
  private readonly life = inject(DestroyRef);

  protected saveAdjustStock() {
    return this.taps.run(async () => {
      const quantity = this.readQuantity();
      if (quantity === undefined) return;
      if (this.descriptionMandatory() && !this.description()) {
        return this.refuse('Stock.DescriptionMandatory');
      }
      const shown = this.adjustment();
      const adjustment = Object.assign(this.newAdjustment(), {
        quantity,
        stockAdjustmentType: this.type(),
        description: this.description(),
      });
      const stock = await this.adjustments.saveAdjustment(adjustment, this.line(), this.item());
      this.line().stock = stock;
      this.adjustment.set(
        Object.assign(this.newAdjustment(), {
          oldStockValue: shown.oldStockValue,
          showNewStockValue: true,
        }),
      );
      this.quantity.set('');
      if (!this.life.destroyed) this.adjusted.emit(stock);
    });
  }

  protected showHelpDescription() {
    const paragraphs = ['Stock.HelpMessageStocktake', 'Stock.HelpMessageWriteUpDown'];
    this.alerts.translateTitleAndShow(
      'Stock.AdjustStock',
      paragraphs.map((key) => this.translate.instant(key) as string).join('\n\n'),
    );
  }

  protected onOverlayClick() {
    const { itemNo, trackExpiry } = this.item();
    const reason = isTrue(trackExpiry) ? 'Stock.TrackExpiryMessage' : 'Stock.TrackedItemMessage';
    this.alerts.show(
      `${this.translate.instant('Item.Item')} ${itemNo}`,
      this.translate.instant(reason) as string,
    );
  }

  private newAdjustment(): StockAdjustmentEntity {
    return this.adjustments.buildStockAdjustmentObject(this.line(), this.item());
  }

  /** A place can be found empty, but nothing is written down or up by nothing. */
  private readQuantity(): number | undefined {
    const typed = this.quantity();
    if (NumberHelper.isInvalidNumber(typed)) return this.refuse('Stock.InvalidQuantity');
    const quantity = this.typedNumbers.read(typed);
    if (quantity === undefined) return undefined;
    if (this.type() === 'StockTake') {
      return quantity < 0 ? this.refuse('Stock.InvalidQuantity') : quantity;
    }
    return quantity <= 0 ? this.refuse('Stock.QuantityMustBeLargerThanZero') : quantity;
  }

  private refuse(reason: string): undefined {
    this.alerts.translateTitleAndShow('General.Title', this.translate.instant(reason) as string);
  }
}
