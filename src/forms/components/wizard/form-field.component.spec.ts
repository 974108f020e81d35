import { TestBed } from '@angular/core/testing';
import { FormStatus } from '@/shared/model/types';
import { provideTestApp } from '@/testing/test-app';
import type { KolvaneFormField } from '../../model/kolvane-form-field';
import { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { FormFieldComponent } from './form-field.component';

it.each([
  ['InputText', undefined, { hasStar: true, IsBroken: true }],
  ['InputText', '', { hasStar: true, IsBroken: false }],
  ['InputText', 'Oil', { hasStar: false, IsBroken: false }],
  ['Checkbox', false, { hasStar: true, IsBroken: false }],
  ['Number', 0, { hasStar: false, IsBroken: false }],
  ['Number', null, { hasStar: true, IsBroken: true }],
  ['PictureArea', undefined, { hasStar: true, IsBroken: false }],
] as const)('a mandatory %s with the value %o: %o', async (FieldType, Value, expected) => {
  provideTestApp();
  const field: KolvaneFormField = { FieldType, Value, Mandatory: true };
  const fixture = TestBed.createComponent(FormFieldComponent);
  fixture.componentRef.setInput('field', field);
  const form = Object.assign(new KolvaneFormEntity(), { status: FormStatus.Open });
  fixture.componentRef.setInput('form', form);
  await fixture.whenStable();
  const star = (fixture.nativeElement as HTMLElement).querySelector('form-field-mandatory');
  expect({ hasStar: !!star, IsBroken: field.IsBroken }).toEqual(expected);
});
