import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { AlertService } from '@/shared/services/alert.service';
import { createTestApp } from '@/testing/test-app';
import { openFormFor } from '@/testing/test-forms';
import { CreatePdfPrintDialog } from '../../components/print/create-pdf-print.component';
import type { FormWizardComponent } from '../../components/wizard/form-wizard.component';
import { KolvaneFormEntity } from '../../model/kolvane-form.entity';
import { FormService } from '../../services/form.service';
import { FormWizardActions } from './form-wizard-actions.service';

it.each([
  { answer: 'takes', isPending: false, prints: 1 },
  { answer: 'refuses', isPending: true, prints: 0 },
])('prints a form that the server $answer $prints times', async ({ isPending, prints }) => {
  await createTestApp();
  const form = Object.assign(new KolvaneFormEntity(), { guid: 'form' });
  vi.spyOn(TestBed.inject(FormService), 'hasFormPendingChanges')
    .mockResolvedValueOnce(true)
    .mockResolvedValueOnce(isPending);
  vi.spyOn(SynchronizationPage, 'show').mockResolvedValue(true);
  const dialog = vi.spyOn(CreatePdfPrintDialog, 'show').mockResolvedValue(undefined);
  dialog.mockClear();
  const wizard = { form, isDirty: () => false } as FormWizardComponent;
  await TestBed.inject(FormWizardActions).printForm(wizard);
  expect(dialog).toHaveBeenCalledTimes(prints);
  await BaseDatabaseEntity.connection.destroy();
});

it('submits no form that was left while it was still being checked', async () => {
  await createTestApp();
  await openFormFor({ FieldType: 'InputText', Caption: 'What?', Mandatory: true, Value: 'Oil' });
  const forms = TestBed.inject(FormService);
  const ask = vi.spyOn(TestBed.inject(AlertService), 'showConfirmationDialog');
  ask.mockResolvedValue(true);
  const submission = TestBed.inject(FormWizardActions).submit(
    forms.formWizardComponent as FormWizardComponent,
  );
  forms.setCurrentForm(Object.assign(new KolvaneFormEntity(), { guid: 'another' }));
  expect(await submission).toBe(false);
  expect(ask).not.toHaveBeenCalled();
  expect(await forms.hasPendingChanges()).toBe(false);
  await BaseDatabaseEntity.connection.destroy();
});
