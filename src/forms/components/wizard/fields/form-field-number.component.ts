import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { isUnanswered } from '../../../model/field-rules';
import { NumberEntryComponent } from '../entries/number-entry.component';
import { FormBaseComponent } from '../form-base.component';
import { FormFieldFrameComponent } from '../form-field-helper/form-field-frame.component';

/** A number and its unit of measure. */
@Component({
  selector: 'form-field-number',
  imports: [FormFieldFrameComponent, NumberEntryComponent],
  template: `
    @let field = state();
    <form-field-frame
      [caption]="field.Caption"
      [mandatory]="ShowMandatory()"
      [error]="field.ErrorMessage"
    >
      <number-entry
        [value]="field.Value"
        [unit]="field.MeasureUnit"
        [readOnly]="IsReadonly()"
        (typed)="setValue($event)"
      />
    </form-field-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldNumberComponent extends FormBaseComponent {
  /** 0 is a value. */
  protected override readonly ShowMandatory = computed(() => isUnanswered(this.state()));
}
