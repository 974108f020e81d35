import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input, type Type } from '@angular/core';
import type { FieldType, KolvaneFormField } from '../../model/kolvane-form-field';
import type { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { FormFieldCheckboxComponent } from './fields/form-field-checkbox.component';
import { FormFieldDatetimeComponent } from './fields/form-field-datetime.component';
import { FormFieldDropdownComponent } from './fields/form-field-dropdown.component';
import { FormFieldInputtextMultiComponent } from './fields/form-field-inputtext-multi.component';
import { FormFieldInputtextComponent } from './fields/form-field-inputtext.component';
import { FormFieldListofvaluesComponent } from './fields/form-field-listofvalues.component';
import { FormFieldNumberComponent } from './fields/form-field-number.component';
import { FormFieldPictureComponent } from './fields/form-field-picture.component';
import { FormFieldSectionheaderComponent } from './fields/form-field-sectionheader.component';
import { FormFieldSignatureComponent } from './fields/form-field-signature.component';
import { FormFieldStaticTextComponent } from './fields/form-field-static-text.component';
import { FormFieldTableComponent } from './fields/form-field-table.component';
import type { FormBaseComponent } from './form-base.component';

type Editor = Type<FormBaseComponent>;
/** They have their editors in the table itself. */
type ColumnType = 'Date' | 'Numeric' | 'String' | 'Sum';

const EDITORS: Partial<Record<FieldType, Editor>> = {
  Checkbox: FormFieldCheckboxComponent,
  DateTimePicker: FormFieldDatetimeComponent,
  Dropdown: FormFieldDropdownComponent,
  InputText: FormFieldInputtextComponent,
  InputTextM: FormFieldInputtextMultiComponent,
  ListOfValues: FormFieldListofvaluesComponent,
  Number: FormFieldNumberComponent,
  PictureArea: FormFieldPictureComponent,
  SectionHeader: FormFieldSectionheaderComponent,
  Signature: FormFieldSignatureComponent,
  StaticText: FormFieldStaticTextComponent,
  StaticTextTextBox: FormFieldStaticTextComponent,
  Table: FormFieldTableComponent,
} satisfies Record<Exclude<FieldType, ColumnType>, Editor>;

/** A field of any kind, with its editor. A kind that this app does not know shows nothing. */
@Component({
  selector: 'form-field',
  imports: [NgComponentOutlet],
  template: `
    <ng-container *ngComponentOutlet="editor(); inputs: { field: field(), form: form() }" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldComponent {
  readonly form = input.required<KolvaneFormEntity>();
  readonly field = input.required<KolvaneFormField>();

  protected readonly editor = computed(() => EDITORS[this.field().FieldType!] ?? null);
}
