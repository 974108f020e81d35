import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormBaseComponent } from '../form-base.component';

/** The heading above the fields that follow. */
@Component({
  selector: 'form-field-sectionheader',
  template: `<h2>{{ state().Caption }}</h2>`,
  styles: `
    h2 {
      margin: 0.75rem 0 0;
      color: var(--text-quiet);
      font-size: 1rem;
      letter-spacing: 0.04em;
      text-transform: uppercase;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldSectionheaderComponent extends FormBaseComponent {}
