import { ChangeDetectionStrategy, Component } from '@angular/core';
import { CheckboxEntryComponent } from '../entries/checkbox-entry.component';
import { FormBaseComponent } from '../form-base.component';

/** A box to tick. */
@Component({
  selector: 'form-field-checkbox',
  imports: [CheckboxEntryComponent],
  template: `
    @let field = state();
    <checkbox-entry
      [caption]="field.Caption"
      [mandatory]="ShowMandatory()"
      [readOnly]="IsReadonly()"
      [value]="field.Value"
      (ticked)="setValue($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldCheckboxComponent extends FormBaseComponent {}
