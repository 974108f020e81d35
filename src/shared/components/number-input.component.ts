import { ChangeDetectionStrategy, Component, computed, inject, input, model } from '@angular/core';
import { IonBadge, IonInput, IonItem } from '@ionic/angular';
import { ClearButtonNameDirective } from '../directives/clear-button-name.directive';
import { InputValidatorService } from '../services/input-validator.service';
import { PlatformService } from '../services/platform.service';

/**
 * A row with a number to type: `[(value)]` is the text as it stands there, for `parseNumber`. A field of
 * the browser's own kind for numbers would drop a comma or a point that its language does not know.
 */
@Component({
  selector: 'oxa-number-input',
  imports: [ClearButtonNameDirective, IonBadge, IonInput, IonItem],
  template: `
    <ion-item>
      <ion-input
        class="ion-text-end"
        labelPlacement="start"
        [attr.aria-label]="label()"
        [clearInput]="true"
        [disabled]="disabled()"
        [inputmode]="inputmode()"
        [placeholder]="placeholder()"
        [value]="value()"
        (ionInput)="value.set($event.detail.value ?? '')"
        (keypress)="filterKey($event)"
      >
        <div slot="label">
          {{ label() }}
          @if (missing()) {
            <ion-badge color="danger">!</ion-badge>
          }
        </div>
      </ion-input>
    </ion-item>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumberInputComponent {
  readonly label = input.required<string>();
  readonly placeholder = input('');
  readonly missing = input(false);
  readonly disabled = input(false);
  /** An iPhone's keypad has no minus sign: where one is usual, the whole keyboard comes up. */
  readonly negative = input<'never' | 'rarely' | 'usually'>('never');
  readonly value = model('');

  protected readonly inputmode = computed(() =>
    this.negative() === 'usually' && this.isIOS ? 'text' : 'decimal',
  );
  private readonly isIOS = inject(PlatformService).isIOS();
  private readonly validator = inject(InputValidatorService);

  protected filterKey(event: KeyboardEvent) {
    this.validator.onlyAllowNumbers(event, this.negative() !== 'never');
  }
}
