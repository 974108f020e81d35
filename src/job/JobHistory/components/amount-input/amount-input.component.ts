import {
  ChangeDetectionStrategy,
  Component,
  inject,
  input,
  linkedSignal,
  output,
} from '@angular/core';
import { IonIcon } from '@ionic/angular';
import { TranslatePipe } from '@ngx-translate/core';
import { closeCircle } from 'ionicons/icons';
import { InputValidatorService } from '@/shared/services/input-validator.service';
import { TypedNumberService } from '@/shared/services/typed-number.service';
import { parseNumber, writeNumber } from '@/tools/number-helper';

/**
 * An amount of an item. It tells each new amount as the user types. As soon as the text is none, the amount
 * from before he came counts again: the beginning of a refused 2,350 must not stay booked as 2.35.
 */
@Component({
  selector: 'amount-input',
  imports: [IonIcon, TranslatePipe],
  template: `
    <input
      type="text"
      inputmode="decimal"
      autocomplete="off"
      [attr.aria-label]="label()"
      [placeholder]="'General.EnterAmount' | translate"
      [readOnly]="readOnly()"
      [value]="text()"
      (focus)="amountBefore = told()"
      (keypress)="validator.onlyAllowNumbers($event)"
      (input)="onInput(field.value)"
      (blur)="onBlur()"
      #field
    />
    @if (!readOnly() && text() !== '') {
      <button
        type="button"
        tabindex="-1"
        [attr.aria-label]="'General.Clear' | translate"
        (mousedown)="$event.preventDefault()"
        (click)="field.focus(); onInput('')"
      >
        <ion-icon [icon]="clearIcon" aria-hidden="true" />
      </button>
    }
  `,
  styleUrl: './amount-input.component.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AmountInputComponent {
  /** Of what; the field stands beside it. */
  readonly label = input.required<string>();
  readonly amount = input<number | null>();
  readonly readOnly = input(false);

  /** Nothing when the field was emptied. */
  readonly amountChange = output<number | null>();

  protected readonly validator = inject(InputValidatorService);
  private readonly typedNumbers = inject(TypedNumberService);
  protected readonly told = linkedSignal(() => this.amount() ?? null);
  protected amountBefore: number | null = null;
  /** What was typed stays as it is while it says the amount: a "2." is still to become 2.5. */
  protected readonly text = linkedSignal<number | null, string>({
    source: () => this.amount() ?? null,
    computation: (amount, typed) =>
      typed && this.count(typed.value) === amount ? typed.value : writeNumber(amount),
  });
  protected readonly clearIcon = closeCircle;

  protected onInput(text: string) {
    this.text.set(text);
    const amount = this.count(text);
    if (amount === this.told()) return;
    this.told.set(amount);
    this.amountChange.emit(amount);
  }

  /** The user reads why the amount is not the one that he typed. */
  protected onBlur() {
    if (this.read(this.text()) === undefined) this.typedNumbers.refuse();
    this.text.set(writeNumber(this.told()));
  }

  private count(text: string): number | null {
    const amount = this.read(text);
    return amount === undefined ? this.amountBefore : amount;
  }

  /** Pasted text has not passed the keys. */
  private read(text: string): number | null | undefined {
    if (text === '') return null;
    return this.validator.isValidDecimal(text) ? parseNumber(text) : undefined;
  }
}
