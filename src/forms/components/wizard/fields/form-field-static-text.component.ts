import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { formatTaggedDate } from '../../../model/date-formats';
import { FormBaseComponent } from '../form-base.component';

/** A text that the user only reads. */
@Component({
  selector: 'form-field-static-text',
  template: `
    @if (state().Caption; as caption) {
      <div class="field-caption">{{ caption }}</div>
    }
    @if (getValue() || (showTextBox() && !IsReadonly())) {
      <div class="text" [class.field-entry]="showTextBox()" [class.read-only]="showTextBox()">
        {{ getValue() }}
      </div>
    }
  `,
  styles: `
    .text {
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldStaticTextComponent extends FormBaseComponent {
  protected readonly showTextBox = computed(() => this.state().FieldType === 'StaticTextTextBox');

  protected readonly getValue = computed(() => {
    const { IsDateTimeTag, Tag, Value } = this.state();
    return IsDateTimeTag ? formatTaggedDate(Value, Tag) : String(Value || '');
  });
}
