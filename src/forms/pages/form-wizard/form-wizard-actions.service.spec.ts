import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { SynchronizationPage } from '@/shared/pages/synchronization/synchronization.page';
import { createTestApp } from '@/testing/test-app';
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
