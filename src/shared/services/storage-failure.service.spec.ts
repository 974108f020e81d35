import { TestBed } from '@angular/core/testing';
import { JobChangeLogService } from '@/job/Job/services/job-change-log.service';
import { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { askInTurn } from '@/tools/one-question';
import { BaseDatabaseEntity } from './base-database-entity.service';
import { StorageFailureService } from './storage-failure.service';

it('tells once, while the user types on, that nothing of it is stored', async () => {
  await createTestApp(askInTurn());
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
  const alerts = document.getElementsByTagName('ion-alert');
  await vi.waitFor(() => expect(alerts[0]?.textContent).toContain('could not be stored'));
  await vi.waitFor(() => expect(alerts).toHaveLength(1));
  await BaseDatabaseEntity.connection.destroy();
});
