import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** What is wrong with a value, one line each. */
@Component({
  selector: 'form-field-error',
  template: '{{ ErrorMessage() }}',
  styles: `
    :host {
      display: block;
      padding-top: 0.375rem;
      color: var(--ion-color-danger);
      font-size: 0.9375rem;
      font-weight: 600;
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldErrorComponent {
  readonly ErrorMessage = input<string | null>();
}
