import { TestBed } from '@angular/core/testing';
import { AlertController, type AlertOptions } from '@ionic/angular';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { BaseDatabaseEntity } from './base-database-entity.service';
import { StorageFailureService } from './storage-failure.service';

it('tells once, while the user types on, that nothing of it is stored', async () => {
  const told: AlertOptions[] = [];
  const alert = {
    present: async () => undefined,
    onDidDismiss: () => new Promise(() => undefined),
  };
  const create = async (options: AlertOptions) => {
    told.push(options);
    return alert;
  };
  await createTestApp({ provide: AlertController, useValue: { create } });
  await query(`INSERT INTO jobHistory (guid) VALUES ('h')`);
  await query(
    `CREATE TRIGGER no_room BEFORE INSERT ON changeLog BEGIN SELECT RAISE(ABORT, 'disk is full'); END`,
  );
  TestBed.inject(StorageFailureService).watch();
  const remark = Object.assign(new JobHistoryResponseEntity(), { guid: 'r', jobHistoryGuid: 'h' });
  for (const text of ['O', 'Oi', 'Oil']) {
    const typed = Object.assign(remark, { text });
    const reason: unknown = await TestBed.inject(JobChangeLogService)
      .createChangeLogForResponses(typed)
      .catch((error: unknown) => error);
    dispatchEvent(Object.assign(new Event('unhandledrejection'), { reason }));
  }
  await vi.waitFor(() => expect(told).toHaveLength(1));
  expect(told[0].message).toContain('could not be stored');
  await BaseDatabaseEntity.connection.destroy();
});
