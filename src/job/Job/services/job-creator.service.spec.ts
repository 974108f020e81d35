import { TestBed } from '@angular/core/testing';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { AlertService } from '@/shared/services/alert.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { JobEntity } from '../model/job.entity';
import { JobCreatorService } from './job-creator.service';

describe('JobCreatorService', () => {
  let creator: JobCreatorService;
  let answer: boolean | undefined;
  let questions: string[];

  beforeEach(async () => {
    await createTestApp();
    creator = TestBed.inject(JobCreatorService);
    questions = [];
    const alerts = TestBed.inject(AlertService);
    vi.spyOn(alerts, 'showConfirmationDialog').mockImplementation(async (_title, question) => {
      questions.push(question!);
      return answer;
    });
    vi.spyOn(alerts, 'showAlert').mockResolvedValue();
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const draft = (values: Partial<JobEntity>) =>
    creator.setJobDraft(Object.assign(new JobEntity(), { guid: 'j', name: 'Leak' }, values));

  it('asks whoever leaves a job that is being made, but not on the way to its next screen', async () => {
    expect(await creator.canDeactivate()).toBe(true);
    answer = false;
    draft({ componentGuid: 'c' });
    creator.setCreateJobMode();
    expect(await creator.canDeactivate()).toBe(true);
    expect(questions).toEqual([]);
    expect(await creator.canDeactivate()).toBe(true);
    expect(questions).toEqual(['Do you want to save Job Before you leave?']);
    expect(await query('SELECT guid FROM job')).toEqual([]);
  });

  it('keeps the user with a job that cannot be saved yet', async () => {
    answer = true;
    draft({});
    expect(await creator.canDeactivate()).toBe(false);
    expect(creator.getJobDraft()).toBeDefined();
  });

  it('saves a job that is already done, with all that the server must hear of it', async () => {
    answer = true;
    const jobHistory = Object.assign(new JobHistoryEntity(), { guid: 'h', status: 'Open' });
    draft({ componentGuid: 'c', componentGPSLatitude: 1, componentGPSLongitude: 2, jobHistory });
    expect(await creator.canDeactivate()).toBe(true);
    expect(creator.getJobDraft()).toBeUndefined();
    expect(await query('SELECT status FROM jobHistory')).toEqual([{ status: 'Final' }]);
    const changes = await query(
      'SELECT changeType, objectGuid, primaryReferenceGuid FROM changeLog ORDER BY rowid',
    );
    expect(changes.map((row: object) => Object.values(row))).toEqual([
      ['ComponentGPSCoordinate', 'c', 'j'],
      ['CreateJob', 'j', 'h'],
      ['CreateJobFinalized', 'h', 'j'],
    ]);
  });
});
