import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { KolvaneFormField } from '../../model/kolvane-form-field';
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

/** A field of any kind, with its editor. A kind that this app does not know shows nothing. */
@Component({
  selector: 'form-field',
  imports: [
    FormFieldCheckboxComponent,
    FormFieldDatetimeComponent,
    FormFieldDropdownComponent,
    FormFieldInputtextComponent,
    FormFieldInputtextMultiComponent,
    FormFieldListofvaluesComponent,
    FormFieldNumberComponent,
    FormFieldPictureComponent,
    FormFieldSectionheaderComponent,
    FormFieldSignatureComponent,
    FormFieldStaticTextComponent,
    FormFieldTableComponent,
  ],
  template: `
    @switch (field().FieldType) {
      @case ('StaticText') {
        <form-field-static-text [field]="field()" [form]="form()" />
      }
      @case ('StaticTextTextBox') {
        <form-field-static-text [field]="field()" [form]="form()" [showTextBox]="true" />
      }
      @case ('InputText') {
        <form-field-inputtext [field]="field()" [form]="form()" />
      }
      @case ('InputTextM') {
        <form-field-inputtext-multi [field]="field()" [form]="form()" />
      }
      @case ('Number') {
        <form-field-number [field]="field()" [form]="form()" />
      }
      @case ('DateTimePicker') {
        <form-field-datetime [field]="field()" [form]="form()" />
      }
      @case ('Checkbox') {
        <form-field-checkbox [field]="field()" [form]="form()" />
      }
      @case ('SectionHeader') {
        <form-field-sectionheader [field]="field()" [form]="form()" />
      }
      @case ('ListOfValues') {
        <form-field-listofvalues [field]="field()" [form]="form()" />
      }
      @case ('Dropdown') {
        <form-field-dropdown [field]="field()" [form]="form()" />
      }
      @case ('Table') {
        <form-field-table [field]="field()" [form]="form()" />
      }
      @case ('Signature') {
        <form-field-signature [field]="field()" [form]="form()" />
      }
      @case ('PictureArea') {
        <form-field-picture [field]="field()" [form]="form()" />
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormFieldComponent {
  readonly form = input.required<KolvaneFormEntity>();
  readonly field = input.required<KolvaneFormField>();
}
