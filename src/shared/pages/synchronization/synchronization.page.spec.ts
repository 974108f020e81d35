import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AlertController, type AlertOptions } from '@ionic/angular';
import { EMPTY, throwError } from 'rxjs';
import { NotStoredError } from '@/errors/not-stored-error';
import { OpenWorkService } from '@/shared/services/open-work.service';
import { SynchronizationService } from '@/shared/services/synchronization/synchronization.service';
import { provideTestApp } from '@/testing/test-app';
import { SynchronizationPage } from './synchronization.page';

describe('the dialog of a run', () => {
  const alerts: AlertOptions[] = [];
  const follow = async (syncTask = EMPTY) => {
    alerts.length = 0;
    const alert = { present: async () => undefined, onDidDismiss: async () => ({}) };
    const create = async (options: AlertOptions) => (alerts.push(options), alert);
    const phase = async () => ({ syncTask, numTasks: 1 });
    const report = vi.fn();
    provideTestApp(
      { provide: AlertController, useValue: { create } },
      { provide: ErrorHandler, useValue: { handleError: report } },
      { provide: SynchronizationService, useValue: { baseSync: phase, synchronize: phase } },
    );
    const failure = new Error('The screen beneath is gone.');
    vi.spyOn(TestBed.inject(OpenWorkService), 'reload').mockRejectedValue(failure);
    const dialog = TestBed.createComponent(SynchronizationPage);
    await vi.waitFor(async () => {
      await dialog.whenStable();
      expect((dialog.nativeElement as HTMLElement).querySelector('ion-buttons')).toBeTruthy();
    });
    expect(report).toHaveBeenCalledWith(failure);
    return (dialog.nativeElement as HTMLElement).textContent;
  };

  it('can be closed whatever happens to the screen beneath', async () => {
    expect(await follow()).toContain('Synchronization finished successfully');
  });

  it('tells of a full disk as all screens do, and what the database says', async () => {
    await follow(throwError(() => new NotStoredError(new Error('disk is full'))));
    await vi.waitFor(() => expect(alerts).toHaveLength(1));
    const [{ subHeader, message }] = alerts;
    expect(subHeader).toContain('Free some storage on the device');
    expect(message).toBe('disk is full');
  });
});
