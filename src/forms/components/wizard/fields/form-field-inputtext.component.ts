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
        <input class="field-entry read-only" readonly [value]="showDate(field.Value, field.Tag)" />
      } @else {
        <input
          #box
          class="field-entry"
          type="text"
          autocapitalize="sentences"
          [class.read-only]="IsReadonly()"
          [readonly]="IsReadonly()"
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
