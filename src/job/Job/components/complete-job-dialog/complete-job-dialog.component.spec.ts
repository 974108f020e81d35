import { TestBed } from '@angular/core/testing';
import { ModalController } from '@ionic/angular';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { JobEntity } from '../../model/job.entity';
import { CompleteJobDialogComponent } from './complete-job-dialog.component';

describe('CompleteJobDialogComponent', () => {
  const now = new Date(2026, 2, 16, 10, 45);

  afterEach(async () => {
    vi.useRealTimers();
    await BaseDatabaseEntity.connection.destroy();
  });

  it.each([
    { noted: '2026-03-14T16:30:00.000Z', expected: new Date(2026, 2, 14) },
    // The ship has sailed west over the date line since the job was activated.
    { noted: '2026-03-17T00:30:00.000Z', expected: new Date(2026, 2, 16) },
    { noted: null, expected: now },
    { noted: null, picked: '2026-03-01', expected: new Date(2026, 2, 1) },
  ])('noted $noted, picked $picked: done on $expected', async ({ noted, picked, expected }) => {
    const answers: (Date | undefined)[] = [];
    const modals = {
      create: async () => ({
        present: async () => undefined,
        onDidDismiss: async () => ({ data: picked }),
      }),
      dismiss: (answer?: Date) => answers.push(answer),
    };
    await createTestApp({ provide: ModalController, useValue: modals });
    vi.useFakeTimers({ now, toFake: ['Date'] });
    const jobHistory = Object.assign(new JobHistoryEntity(), { doneDate: noted });
    const fixture = TestBed.createComponent(CompleteJobDialogComponent);
    fixture.componentRef.setInput('job', Object.assign(new JobEntity(), { jobHistory }));
    await fixture.whenStable();
    const element = fixture.nativeElement as HTMLElement;
    if (picked) element.querySelector('button')!.click();
    await fixture.whenStable();
    element.querySelector<HTMLElement>('.main-action')!.click();
    expect(answers).toEqual([expected]);
  });
});
