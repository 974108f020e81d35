import { ChangeDetectionStrategy, Component } from '@angular/core';
import { DateEntryComponent } from '../entries/date-entry.component';
import { FormBaseComponent } from '../form-base.component';

/** A day, or a day and a time. */
@Component({
  selector: 'form-field-datetime',
  imports: [DateEntryComponent],
  template: `
    @let field = state();
    <date-entry
      [caption]="field.Caption"
      [mandatory]="ShowMandatory()"
      [error]="field.ErrorMessage"
      [readOnly]="IsReadonly()"
      [format]="field.DateFormat"
      [value]="field.Value"
      (picked)="setValue($event)"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldDatetimeComponent extends FormBaseComponent {}
