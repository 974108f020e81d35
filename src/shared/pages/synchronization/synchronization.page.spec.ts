import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AlertController, type AlertOptions } from '@ionic/angular';
import { EMPTY, throwError } from 'rxjs';
import { NotStoredError } from '@/errors/not-stored-error';
import { SynchronizationType } from '@/shared/model/types';
import { OpenWorkService } from '@/shared/services/open-work.service';
import { SynchronizationService } from '@/shared/services/synchronization/synchronization.service';
import { provideTestApp } from '@/testing/test-app';
import { SynchronizationPage } from './synchronization.page';

describe('the dialog of a run', () => {
  const alerts: AlertOptions[] = [];
  const follow = async (syncTask = EMPTY, type = SynchronizationType.Synchronize) => {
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
    dialog.componentRef.setInput('type', type);
    await vi.waitFor(async () => {
      await dialog.whenStable();
      expect((dialog.nativeElement as HTMLElement).querySelector('ion-buttons')).toBeTruthy();
    });
    expect(report).toHaveBeenCalledWith(failure);
    return (dialog.nativeElement as HTMLElement).textContent;
  };

  it.each([
    ['Synchronization finished successfully', SynchronizationType.Synchronize],
    ['The connection works', SynchronizationType.TestConnection],
  ])('can be closed whatever happens to the screen beneath, and says: %s', async (end, type) => {
    expect(await follow(EMPTY, type)).toContain(end);
  });

  const noRoom = 'Free some storage on the device';
  it.each([
    [new Error('database or disk is full'), noRoom],
    [new DOMException('', 'QuotaExceededError'), noRoom],
    [new Error('database disk image is malformed'), 'image is malformed'],
  ])('tells as all screens do why nothing is stored: %s', async (cause, text) => {
    await follow(throwError(() => new NotStoredError(cause)));
    await vi.waitFor(() => expect(alerts).toHaveLength(1));
    const { subHeader } = alerts[0];
    expect(subHeader).toContain(text);
    expect(subHeader?.includes(noRoom)).toBe(text === noRoom);
  });
});
