import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Stands behind a caption while a value is required and missing. */
@Component({
  selector: 'form-field-mandatory',
  template: '*',
  styles: `
    :host {
      margin-inline-start: 0.25rem;
      color: var(--ion-color-danger);
      font-weight: 700;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldMandatory {}
