import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular';
import { KolvaneFormEntity } from '@/forms/model/kolvane-form.entity';
import { FormService } from '@/forms/services/form.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { PlatformService } from '@/shared/services/platform.service';
import { createTestApp } from '@/testing/test-app';
import { CreatePdfPrintDialog } from './create-pdf-print.component';

describe('CreatePdfPrintDialog', () => {
  const dismiss = vi.fn();

  beforeEach(async () => {
    dismiss.mockReset();
    await createTestApp({ provide: ModalController, useValue: { dismiss } });
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const show = async (answer: () => Promise<{ document?: string }>, isDesktop = false) => {
    vi.spyOn(TestBed.inject(PlatformService), 'isDesktop').mockReturnValue(isDesktop);
    vi.spyOn(TestBed.inject(FormService), 'getFormPDFPreview').mockImplementation(answer);
    const fixture = TestBed.createComponent(CreatePdfPrintDialog);
    fixture.componentRef.setInput('form', new KolvaneFormEntity());
    await fixture.componentInstance.ionViewDidEnter();
    await fixture.whenStable();
    return fixture.nativeElement as HTMLElement;
  };

  it('hands a print over without a tap, and only where it can be printed', async () => {
    const answer = async () => ({ document: 'JVBERg==' });
    await show(answer);
    expect(dismiss).toHaveBeenCalledExactlyOnceWith({ document: 'JVBERg==' });
    const dialog = await show(answer, true);
    expect(dismiss).toHaveBeenCalledTimes(1);
    expect(dialog.textContent).toContain('Show PDF');
  });

  it.each([
    ['nothing came', async () => ({}), 'The server sent no print'],
    ['the request failed', () => Promise.reject(new Error('No network')), 'No network'],
  ])('tells the user when %s', async (_, answer, message) => {
    const dialog = await show(answer, true);
    expect(dialog.textContent).toContain(message);
    expect(dialog.textContent).not.toContain('Show PDF');
    expect(dismiss).not.toHaveBeenCalled();
  });
});
