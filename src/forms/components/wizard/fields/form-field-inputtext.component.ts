import { ChangeDetectionStrategy, Component } from '@angular/core';
import { formatTaggedDate } from '../../../model/date-formats';
import { FormBaseComponent } from '../form-base.component';
import { FormFieldFrameComponent } from '../form-field-helper/form-field-frame.component';

/** One line of text. A date that was filled in for the user is only shown. */
@Component({
  selector: 'form-field-inputtext',
  imports: [FormFieldFrameComponent],
  template: `
    @let field = state();
    <form-field-frame
      [caption]="field.Caption"
      [mandatory]="ShowMandatory()"
      [error]="field.ErrorMessage"
    >
      @if (field.IsDateTimeTag) {
        <span class="field-entry read-only">{{ showDate(field.Value, field.Tag) }}</span>
      } @else if (IsReadonly()) {
        <span class="field-entry read-only text">{{ field.Value }}</span>
      } @else {
        <input
          #box
          class="field-entry"
          type="text"
          autocapitalize="sentences"
          [value]="field.Value ?? ''"
          (input)="setValue(box.value)"
        />
      }
    </form-field-frame>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldInputtextComponent extends FormBaseComponent {
  protected readonly showDate = formatTaggedDate;
}
