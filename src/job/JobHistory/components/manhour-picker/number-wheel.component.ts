import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  model,
  viewChild,
} from '@angular/core';

/** A column of whole numbers from 0 on; the one in its middle is picked. */
@Component({
  selector: 'number-wheel',
  template: `
    <div
      #wheel
      role="spinbutton"
      tabindex="0"
      [attr.aria-label]="label()"
      [attr.aria-valuenow]="value()"
      [attr.aria-valuemin]="0"
      [attr.aria-valuemax]="max()"
      (scroll)="pickCentred()"
      (keydown.arrowUp)="pick(value() + 1, $event)"
      (keydown.arrowDown)="pick(value() - 1, $event)"
    >
      @for (number of numbers(); track number) {
        <button
          type="button"
          tabindex="-1"
          aria-hidden="true"
          [class.picked]="number === value()"
          (click)="pick(number)"
        >
          {{ number }}
        </button>
      }
    </div>
  `,
  styleUrl: './number-wheel.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumberWheelComponent {
  readonly value = model.required<number>();
  readonly max = input.required<number>();
  readonly label = input.required<string>();

  protected readonly numbers = computed(() =>
    Array.from({ length: this.max() + 1 }, (_, number) => number),
  );
  /** A wheel reports late that it has moved: by then the next tap may have changed the value. */
  private standsAt = 0;
  /** The height of a number when the wheel was last put to one. */
  private height = 0;
  private readonly wheel = viewChild.required<ElementRef<HTMLElement>>('wheel');

  constructor() {
    // A dialog is built before it has a size, and only then can the wheel stand at its number.
    const whenSized = new ResizeObserver(() => this.centre(this.value()));
    afterRenderEffect(() => {
      whenSized.observe(this.wheel().nativeElement);
      whenSized.observe(this.row());
      this.centre(this.value());
    });
    inject(DestroyRef).onDestroy(() => whenSized.disconnect());
  }

  protected pick(number: number, event?: Event) {
    event?.preventDefault();
    if (number >= 0 && number <= this.max()) this.value.set(number);
  }

  protected pickCentred() {
    // A wheel that changes its size moves too: then it is not the user who turns it.
    if (this.row().offsetHeight !== this.height) return;
    const number = this.centredNumber();
    if (number === this.standsAt) return;
    this.standsAt = number;
    this.pick(number);
  }

  private centre(number: number) {
    const height = this.row().offsetHeight;
    // The wheel that the user is turning must not be pulled to the middle of a row.
    if (height === this.height && this.centredNumber() === number) return;
    this.height = height;
    this.wheel().nativeElement.scrollTop = number * height;
    this.standsAt = this.centredNumber();
  }

  private centredNumber(): number {
    return this.height > 0 ? Math.round(this.wheel().nativeElement.scrollTop / this.height) : 0;
  }

  private row(): HTMLElement {
    return this.wheel().nativeElement.querySelector('button')!;
  }
}
