import { ChangeDetectionStrategy, Component } from '@angular/core';
import { FormBaseComponent } from '../form-base.component';
import { FormFieldFrameComponent } from '../form-field-helper/form-field-frame.component';

/** Text of several lines. */
@Component({
  selector: 'form-field-inputtext-multi',
  imports: [FormFieldFrameComponent],
  template: `
    @let field = state();
    <form-field-frame
      [caption]="field.Caption"
      [mandatory]="ShowMandatory()"
      [error]="field.ErrorMessage"
    >
      <textarea
        #box
        class="field-entry"
        rows="3"
        autocapitalize="sentences"
        [class.read-only]="IsReadonly()"
        [readonly]="IsReadonly()"
        [value]="field.Value ?? ''"
        (input)="setValue(box.value)"
      ></textarea>
    </form-field-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldInputtextMultiComponent extends FormBaseComponent {}
