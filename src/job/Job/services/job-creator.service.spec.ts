import { TestBed } from '@angular/core/testing';
import { JobHistoryItemEntity } from '@/job/JobHistory/model/job-history-item.entity';
import { JobHistoryPictureEntity } from '@/job/JobHistory/model/job-history-picture.entity';
import { JobHistoryResponseEntity } from '@/job/JobHistory/model/job-history-response.entity';
import { ComponentEntity } from '@/job/component/model/component.entity';
import { ComponentService } from '@/job/component/services/component.service';
import { AlertService } from '@/shared/services/alert.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { NavigationService } from '@/tools/navigation.service';
import type { JobEntity } from '../model/job.entity';
import { JobCreatorService } from './job-creator.service';
import { addExpectedFaultToCreateJob, addResource } from './job-draft';
import { JobSubmitService } from './job-submit.service';

const pump = Object.assign(new ComponentEntity(), {
  guid: 'c',
  name: 'Pump',
  gpsLatitude: 1,
  gpsLongitude: 2,
});
const leak = { guid: 'f', name: 'Leak', unitGuid: 'u' };

describe('JobCreatorService', () => {
  let creator: JobCreatorService;
  let answers: (boolean | undefined)[];
  let questions: string[];

  beforeEach(async () => {
    await createTestApp();
    await query(`INSERT INTO unit (guid, MarkedForSynchronization) VALUES ('u', 1)`);
    await query(`INSERT INTO options (guid, unitGuid) VALUES ('o', 'u')`);
    await query(`INSERT INTO component (guid, documentGroupNo) VALUES ('c', 'D1')`);
    const navigation = TestBed.inject(NavigationService);
    vi.spyOn(navigation, 'NavigateMain').mockResolvedValue();
    vi.spyOn(navigation, 'closeDetail').mockResolvedValue(true);
    vi.spyOn(navigation, 'isMainAt').mockReturnValue(true);
    questions = [];
    answers = [];
    const alerts = TestBed.inject(AlertService);
    vi.spyOn(alerts, 'showConfirmationDialog').mockImplementation(async (_title, question) => {
      questions.push(question!);
      return answers.shift();
    });
    vi.spyOn(alerts, 'showAlert').mockResolvedValue();
    creator = TestBed.inject(JobCreatorService);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const start = async (status: 'Open' | 'Final', component?: ComponentEntity) => {
    await creator.start(status, component);
    return Object.assign(creator.getJobDraft()!, { name: 'Drips' });
  };
  const readChanges = async () => {
    const changes = await query(
      'SELECT changeType, objectGuid, primaryReferenceGuid FROM changeLog ORDER BY rowid',
    );
    return changes.map((row) => Object.values(row));
  };

  it('asks once whoever leaves a job that is being made, and forgets what he does not save', async () => {
    expect(await creator.canDeactivate()).toBe(true);
    await start('Open', pump);
    answers = [undefined, false];
    expect(await creator.canDeactivate()).toBe(false);
    expect(creator.getJobDraft()).toBeDefined();
    expect(await Promise.all([creator.canDeactivate(), creator.canDeactivate()])).toEqual([
      true,
      true,
    ]);
    expect(questions).toHaveLength(2);
    expect(creator.getJobDraft()).toBeUndefined();
    expect(await query('SELECT guid FROM job')).toEqual([]);
  });

  it('makes a job on a component in the unit of the component, whichever is chosen', async () => {
    await query(`INSERT INTO unit (guid) VALUES ('v')`);
    const winch = Object.assign(new ComponentEntity(), pump, { unitGuid: 'v' });
    expect((await start('Open', winch)).unitGuid).toBe('v');
  });

  it('asks again about the next job after one was created', async () => {
    await creator.saveJob(await start('Open', pump));
    await start('Open');
    expect(await creator.canDeactivate()).toBe(false);
    expect(questions).toEqual(['Do you want to save Job Before you leave?']);
  });

  it('begins a second job only when the first is settled', async () => {
    const first = await start('Open');
    answers = [undefined, true, false];
    expect(await start('Final')).toBe(first);
    // Without a component it cannot be saved.
    expect(await start('Final')).toBe(first);
    expect(await start('Final')).not.toBe(first);
  });

  it('holds a saved job to the same rules as a created one', async () => {
    await query('UPDATE options SET jobNameMandatory = 1');
    const job = await start('Open', pump);
    job.name = '';
    answers = [true, true];
    expect(await creator.canDeactivate()).toBe(false);
    job.name = 'Drips';
    expect(await creator.canDeactivate()).toBe(true);
    expect(await query('SELECT name FROM job')).toEqual([{ name: 'Drips' }]);
  });

  it('stores a job that is already done, with all that the server must hear of it', async () => {
    const job = await start('Final', pump);
    job.movesComponent = true;
    const jobHistory = job.jobHistory!;
    const part = { parentGuid: jobHistory.guid, unitGuid: 'u' };
    jobHistory.jobHistoryPictures = ['p1', 'p2'].map((guid) =>
      Object.assign(new JobHistoryPictureEntity(), part, { guid }),
    );
    jobHistory.responses = [
      Object.assign(new JobHistoryResponseEntity(), { guid: 'not written', deleted: true }),
    ];
    jobHistory.items = [
      Object.assign(new JobHistoryItemEntity(), { guid: 'used', quantity: 2 }),
      Object.assign(new JobHistoryItemEntity(), { guid: 'emptied again', quantity: null }),
    ];
    expect(await creator.saveJob(job)).toBe(true);

    expect(creator.getJobDraft()).toBeUndefined();
    expect(await query('SELECT status FROM jobHistory')).toEqual([{ status: 'Final' }]);
    expect(await query('SELECT guid FROM jobHistoryResponse')).toEqual([]);
    expect(await query('SELECT guid FROM jobHistoryItem')).toEqual([{ guid: 'used' }]);
    expect(await query('SELECT documentGroupNo AS no FROM jobHistoryPicture')).toEqual([
      { no: 'D1' },
      { no: 'D1' },
    ]);
    expect(await query('SELECT name FROM jobList JOIN job_job_lists_job_list')).toEqual([
      { name: 'Added Jobs' },
    ]);
    expect(await readChanges()).toEqual([
      ['Images', 'p1', jobHistory.guid],
      ['Images', 'p2', jobHistory.guid],
      ['ComponentGPSCoordinate', 'c', job.guid],
      ['CreateJob', job.guid, jobHistory.guid],
      ['CreateJobFinalized', jobHistory.guid, job.guid],
    ]);
  });

  it('moves the component only where the user has told its position, and knows that on the next job', async () => {
    const components = TestBed.inject(ComponentService);
    const readMoves = () => TestBed.inject(JobSubmitService).getComponentGpsCoordinates();
    await query('UPDATE component SET gpsLatitude = 1, gpsLongitude = 2');
    const begin = async () => start('Open', await components.getByGuid('c'));
    await creator.saveJob(await begin());
    expect(await readMoves()).toEqual([]);
    const position = { componentGPSLatitude: 55, componentGPSLongitude: 8 };
    await creator.saveJob(Object.assign(await begin(), position, { movesComponent: true }));
    expect(await begin()).toMatchObject(position);
    expect(await readMoves()).toMatchObject([{ guid: 'c', gpsLatitude: 55, gpsLongitude: 8 }]);
  });

  it('stores all or nothing, so that a second try doubles nothing', async () => {
    const job = await start('Final', pump);
    addResource(job, Object.assign({ guid: 'r', resourceNo: '7' }));
    await query('ALTER TABLE jobHistory RENAME TO full');
    await expect(creator.saveJob(job)).rejects.toThrow();
    expect(await readChanges()).toEqual([]);
    expect(job.jobHistory).toMatchObject({ status: 'Open' });

    await query('ALTER TABLE full RENAME TO jobHistory');
    await creator.saveJob(job);
    expect(await query('SELECT resourceNo FROM jobResource')).toEqual([{ resourceNo: '7' }]);
  });

  it('lets two jobs expect the same fault', async () => {
    const jobs: JobEntity[] = [];
    for (const status of ['Open', 'Open'] as const) {
      const job = await start(status, pump);
      addExpectedFaultToCreateJob(job, leak);
      await creator.saveJob(job);
      jobs.push(job);
    }
    const expected = await query('SELECT guid, jobGuid FROM jobExpectedFault ORDER BY rowid');
    expect(expected).toEqual(jobs.map(({ guid }) => ({ guid: 'f', jobGuid: guid })));
  });

  it('warns of a job without resources, where the unit wants that', async () => {
    await query('UPDATE options SET warnOnMissingResource = 1');
    const job = await start('Final', pump);
    answers = [false, true];
    expect(await creator.saveJob(job)).toBe(false);
    expect([await query('SELECT guid FROM job'), job.jobHistory!.status]).toEqual([[], 'Open']);
    expect(await creator.saveJob(job)).toBe(true);
  });
});
