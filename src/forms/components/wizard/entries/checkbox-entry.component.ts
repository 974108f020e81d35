import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { FormFieldMandatory } from '../form-field-helper/form-field-mandatory.component';

/** A box to tick; its whole row takes the tap. */
@Component({
  selector: 'checkbox-entry',
  imports: [FormFieldMandatory],
  template: `
    <label class="field-entry" [class.read-only]="readOnly()">
      <input
        #box
        type="checkbox"
        [disabled]="readOnly()"
        [checked]="!!value()"
        (change)="ticked.emit(box.checked)"
      />
      <span>
        {{ caption() }}
        @if (mandatory()) {
          <form-field-mandatory />
        }
      </span>
    </label>
  `,
  styles: `
    label {
      padding-block: 0.5rem;
    }
    input {
      flex: none;
      width: 1.75rem;
      height: 1.75rem;
      accent-color: var(--link);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckboxEntryComponent {
  readonly caption = input<string | null>();
  readonly mandatory = input(false);
  readonly readOnly = input(false);
  readonly value = input<unknown>();
  readonly ticked = output<boolean>();
}
