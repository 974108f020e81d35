import { TestBed } from '@angular/core/testing';
import { provideTestApp } from '@/testing/test-app';
import type { FormStatus } from '@/shared/model/types';
import { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { FormWizardPopoverButton } from './form-wizard-popover-button.component';

it.each([
  ['Open', ['Submit', 'Print', 'Delete']],
  ['Rejected', ['Reopen', 'Print', 'Delete']],
  ['AwaitingApproval', ['Print', 'Delete']],
  ['Approved', ['Print', 'Delete']],
])('a form that is %s offers %s', async (status, actions) => {
  provideTestApp();
  const fixture = TestBed.createComponent(FormWizardPopoverButton);
  const form = Object.assign(new KolvaneFormEntity(), { status: status as FormStatus });
  fixture.componentRef.setInput('Form', form);
  await fixture.whenStable();
  const labels = [...(fixture.nativeElement as HTMLElement).querySelectorAll('ion-label')];
  expect(labels.map(({ textContent }) => textContent)).toEqual(actions);
});
