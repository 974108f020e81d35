import {
  ChangeDetectionStrategy,
  Component,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { PlatformService } from '@/shared/services/platform.service';
import { parseNumber, writeNumber } from '@/tools/number-helper';
import { isNullOrEmpty } from '@/tools/values';

/** A number is typed, with a decimal comma or point. What is typed stays as it is typed. */
@Component({
  selector: 'number-entry',
  template: `
    <span class="field-entry" [class.read-only]="readOnly()">
      <input
        #box
        type="text"
        autocomplete="off"
        [attr.inputmode]="keypad"
        [readonly]="readOnly()"
        [value]="text()"
        (beforeinput)="onKeypress($event)"
        (input)="type(box.value)"
      />
      @if (unit()) {
        <span class="unit">{{ unit() }}</span>
      }
      @if (needsSignKey && !readOnly()) {
        <!-- The keypad stays open. -->
        <button
          type="button"
          aria-label="+/−"
          (mousedown)="$event.preventDefault()"
          (click)="changeSign()"
        >
          ±
        </button>
      }
    </span>
  `,
  styles: `
    button {
      flex: none;
      width: 3rem;
      height: var(--touch-size);
      margin-inline-end: -0.5rem;
      padding: 0;
      border: 1px solid var(--link);
      border-radius: var(--radius);
      background: none;
      color: var(--link);
      font-size: 1.375rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumberEntryComponent {
  readonly value = input<unknown>();
  readonly unit = input<string | null>();
  readonly readOnly = input(false);
  /** The typed text; nothing once the box is empty. */
  readonly typed = output<string | null>();

  /** A value that is kept as a number must not take the comma, or the last zero, from under the finger. */
  protected readonly text = linkedSignal<unknown, string>({
    source: this.value,
    computation: (value, previous) => {
      const text = typeof value === 'number' ? writeNumber(value) : String(value ?? '');
      const number = parseNumber(text);
      const isSame = number !== undefined && number === parseNumber(previous?.value);
      return isSame ? previous!.value : text;
    },
  });
  protected readonly keypad: 'tel' | 'decimal';
  /** The keypad of an iPhone has no minus. */
  protected readonly needsSignKey: boolean;

  constructor() {
    const platform = inject(PlatformService);
    this.keypad = platform.isAndroid() ? 'tel' : 'decimal';
    this.needsSignKey = platform.isIOS() && platform.isPhone();
  }

  protected type(text: string) {
    this.text.set(text);
    this.typed.emit(isNullOrEmpty(text) ? null : text);
  }

  protected changeSign() {
    const text = this.text();
    this.type(text.startsWith('-') ? text.slice(1) : `-${text}`);
  }

  protected onKeypress(event: Event) {
    const { data } = event as InputEvent;
    if (data && /[^\d.,-]/.test(data)) event.preventDefault();
  }
}
