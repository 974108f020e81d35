import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { FormFieldErrorComponent } from './form-field-error.component';
import { FormFieldMandatory } from './form-field-mandatory.component';

/** What every control for typing has around it: its caption above, and what is wrong below. */
@Component({
  selector: 'form-field-frame',
  imports: [FormFieldErrorComponent, FormFieldMandatory],
  template: `
    <!-- eslint-disable-next-line @angular-eslint/template/label-has-associated-control -- It is the content. -->
    <label>
      @if (caption() || mandatory()) {
        <span class="field-caption">
          {{ caption() }}
          @if (mandatory()) {
            <form-field-mandatory />
          }
        </span>
      }
      <ng-content />
    </label>
    @if (error()) {
      <form-field-error [ErrorMessage]="error()" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldFrameComponent {
  readonly caption = input<string | null>();
  /** A value is required and missing. */
  readonly mandatory = input(false);
  readonly error = input<string | null>();
}
