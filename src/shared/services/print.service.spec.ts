import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { AlertService } from './alert.service';
import { PrintService } from './print.service';

vi.mock('@capgo/capacitor-printer', () => ({
  Printer: { printBase64: () => Promise.reject(new Error('Failed to print base64 data')) },
}));

it('says when a print has failed', async () => {
  const handleError = vi.fn();
  await createTestApp({ provide: ErrorHandler, useValue: { handleError } });
  const shown = vi.spyOn(TestBed.inject(AlertService), 'showError').mockReturnValue();
  await TestBed.inject(PrintService).printBase64('JVBERg==');
  expect(shown).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('could not be printed'));
  expect(handleError).toHaveBeenCalledTimes(1);
  await BaseDatabaseEntity.connection.destroy();
});
