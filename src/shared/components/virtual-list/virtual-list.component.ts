import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  contentChild,
  ElementRef,
  inject,
  input,
  TemplateRef,
  viewChild,
  viewChildren,
} from '@angular/core';
import { injectVirtualizer } from '@tanstack/angular-virtual';
import { TranslatePipe } from '@ngx-translate/core';
import { FoundRows, type Rows } from '@/tools/found-rows';
import { ListPlaces } from './list-places';

/** Rows made beyond each edge: enough that a fast swipe does not outrun them. */
const ROWS_AHEAD = 12;

/**
 * Any number of records as rows of unequal height; only those on view exist. It fills the room that
 * its page leaves it. The template of a row is its content, in plain markup: a row of Ionic's
 * takes its height only some time after it has been drawn. What else stands in it follows the last row.
 *
 *     <oxa-virtual-list [items]="jobs()">
 *       <ng-template let-job [rowOf]="jobs()"> … </ng-template>
 *     </oxa-virtual-list>
 */
@Component({
  selector: 'oxa-virtual-list',
  imports: [NgTemplateOutlet, TranslatePipe],
  templateUrl: './virtual-list.component.html',
  styleUrl: './virtual-list.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VirtualListComponent<Row> {
  readonly items = input.required<Rows<Row>>();
  /** The property that tells the rows apart. */
  readonly key = input<keyof Row>('guid' as keyof Row);
  readonly estimatedHeight = input(72);
  /** When there are none; they are the hits of a search otherwise. */
  readonly emptyMessage = input<string>();
  /** What the rows are of, a text that is searched for, say: with another one they begin at the top. */
  readonly subject = input<unknown>();

  protected readonly template = contentChild.required<TemplateRef<{ $implicit: Row }>>(TemplateRef);
  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');
  private readonly rows = viewChildren<ElementRef<HTMLElement>>('row');

  private readonly place = inject(ListPlaces).ofThisScreen();

  protected readonly virtualizer = injectVirtualizer<HTMLElement, HTMLElement>(() => ({
    scrollElement: this.scroller(),
    count: this.items().length,
    estimateSize: () => this.estimatedHeight(),
    overscan: ROWS_AHEAD,
    getItemKey: (index) => this.getKey(index),
    // New rows are measured as they are drawn. Answering a later change at once would make the
    // browser report an endless loop.
    useAnimationFrameWithResizeObserver: true,
  }));

  constructor() {
    // Rows differ in height: one has a long path, the next a mark.
    afterRenderEffect(() => {
      for (const row of this.rows()) this.virtualizer.measureElement(row.nativeElement);
    });
    let shown: unknown;
    let isFirst = true;
    afterRenderEffect(() => {
      const subject = this.subject();
      if (!isFirst && subject !== shown) this.scroller().nativeElement.scrollTop = 0;
      isFirst = false;
      shown = subject;
    });
    const left = this.place.get();
    const coming = afterRenderEffect(() => {
      if (!left || this.items().length !== left.count) return;
      coming.destroy();
      this.virtualizer.scrollToIndex(left.index, { align: 'start' });
    });
  }

  protected rememberPlace() {
    const index = this.virtualizer.range()?.startIndex ?? 0;
    this.place.set({ index, count: this.items().length });
  }

  /** Of hits that nobody has looked at yet, the guid is all there is. */
  private getKey(index: number): string {
    const items = this.items();
    return items instanceof FoundRows ? items.guids[index] : String(items.at(index)?.[this.key()]);
  }
}
