import { TestBed } from '@angular/core/testing';
import { ChangeLogDatabaseService } from '@/shared/changeLog/services/change-log-database.service';
import { ChangeLogEntity } from '@/shared/changeLog/model/change-log.entity';
import { ComponentDatabaseService } from '@/job/component/services/component-database.service';
import { JobHistoryDatabaseService } from '@/job/JobHistory/services/job-history-database.service';
import { JobHistoryPictureDatabaseService } from '@/job/JobHistory/services/job-history-picture-database.service';
import { JobHistoryPictureEntity } from '@/job/JobHistory/model/job-history-picture.entity';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { JobCreateStatus } from '@/shared/model/types';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { openTestDatabase, query } from '@/testing/test-database';
import { newGuid } from '@/tools/guid';
import { JobDocumentLinkEntity } from '../model/job-document-link.entity';
import { JobListEntity } from '../model/job-list.entity';
import { JobEntity } from '../model/job.entity';
import { describeArrival } from './job-arrival';
import { JobDatabaseService } from './job-database.service';
import { replaceJobTree } from './job-tree-statements';
import { JobDocumentLinkDatabaseService } from './job-document-link-database.service';
import { JobListDatabaseService } from './job-list-database.service';
import { calculateCoordinatesSINCOS, getPointDistance } from './job-position';

const { UNSYNCED_JOB_LIST_GUID } = JobListDatabaseService;

let jobs: JobDatabaseService;

beforeEach(async () => {
  await openTestDatabase();
  jobs = TestBed.inject(JobDatabaseService);
  await query('INSERT INTO jobList (guid) VALUES (?)', [UNSYNCED_JOB_LIST_GUID]);
});

afterEach(() => BaseDatabaseEntity.connection.destroy());

/** A job as the server sends it. */
function delivered(guid: string, values: object = {}): JobEntity {
  return {
    guid,
    jobNo: guid,
    jobLists: [{ guid: 'list', name: 'Week 12' }],
    ...values,
  } as JobEntity;
}

/** A job as the user makes it. */
function makeJob(guid: string, parts: object) {
  const isNew = { createdOnClient: true, createStatus: JobCreateStatus.New };
  return jobs.insertNewJob(Object.assign(new JobEntity(), { guid, ...isNew, ...parts }), []);
}

function history(guid: string, parts: object = {}) {
  return {
    guid,
    status: 'Open',
    resources: [],
    responses: [],
    items: [],
    jobHistoryPictures: [],
    ...parts,
  };
}

async function change(
  changeType: string,
  objectGuid: string,
  primaryReferenceGuid?: string,
  synced = false,
) {
  const row = { guid: newGuid(), changeType, objectGuid, primaryReferenceGuid, synced };
  await TestBed.inject(ChangeLogDatabaseService).updateOrInsertEntity(
    Object.assign(new ChangeLogEntity(), row),
  );
}

const guidsOf = (records: { guid: string }[] | undefined) => records?.map(({ guid }) => guid);

describe('replaceJobTree', () => {
  const pump = () =>
    delivered('pump', {
      remarks: '',
      nextDate: '/Date(1710504000000)/',
      isMainJob: true,
      gpsLatitude: 0,
      gpsLongitude: 0,
      jobHistory: history('work', {
        resources: [{ guid: 'hours', manhour: 2.5 }],
        responses: [{ guid: 'remark', text: `It's "worn"` }],
        items: [{ guid: 'used', itemGuid: 'seal', quantity: 1, apiQuantity: 0 }],
        jobHistoryPictures: [{ guid: 'photo', parentGuid: 'work' }],
      }),
      jobFormTemplates: [{ guid: 'form', unitGuid: 'unit', activation: true }],
      resources: [{ guid: 'planned', jobGuid: 'pump', resourceNo: 'AB' }],
      jobGroups: [{ guid: 'group', jobGuid: 'pump', jobGroupNo: 'G1' }],
      items: [{ guid: 'expected', jobGuid: 'pump', itemGuid: 'seal' }],
      jobProcedures: [
        { guid: 'steps', procedureNo: 'P1', documents: [{ guid: 'drawing', parentGuid: 'steps' }] },
      ],
      documents: [{ guid: 'manual', parentGuid: 'pump', documentNo: '7' }],
      managementSystemDocuments: [{ guid: 'rules', jobGuid: 'pump' }],
      expectedFaults: [{ guid: 'fault', jobGuid: 'pump', expectedFaultNo: 'F1' }],
    });

  it('stores whole jobs and finds every part of them again', async () => {
    await jobs.replaceJobTree([pump(), delivered('valve')]);

    const job = (await jobs.getByGuid('pump'))!;
    expect(job).toMatchObject({
      remarks: null,
      nextDate: '2024-03-15T12:00:00.000Z',
      isMainJob: true,
      createdOnClient: false,
      gpsLatitudeSIN: 0,
      gpsLongitudeCOS: 1,
      jobHistory: { guid: 'work', status: 'Open' },
      jobLists: [{ guid: 'list', name: 'Week 12' }],
    });
    const histories = TestBed.inject(JobHistoryDatabaseService);
    expect(await histories.getResources(job.jobHistory!)).toMatchObject([
      { manhour: 2.5, apiManhour: 2.5 },
    ]);
    expect(await histories.getResponses(job.jobHistory!)).toMatchObject([{ text: `It's "worn"` }]);
    expect(await histories.getItems(job.jobHistory!)).toMatchObject([
      { guid: 'used', quantity: 1, apiQuantity: 1 },
    ]);
    expect(guidsOf(await jobs.getResources(job))).toEqual(['planned']);
    expect(guidsOf(await jobs.getJobGroups(job))).toEqual(['group']);
    expect(guidsOf(await jobs.getItems(job))).toEqual(['expected']);
    expect(await jobs.getProcedures(job)).toMatchObject([{ documents: [{ guid: 'drawing' }] }]);
    expect(guidsOf(await jobs.getDocuments(job))).toEqual(['manual']);
    expect(guidsOf(await jobs.getMSDocuments(job))).toEqual(['rules']);
    expect(guidsOf(await jobs.getExpectedFaults(job))).toEqual(['fault']);
    expect(await query('SELECT guidForMainObject AS job FROM jobFormTemplate')).toEqual([
      { job: 'pump' },
    ]);
  });

  it('reads no table whole for each row that it stores', async () => {
    const withWork = new Set(['valve']);
    const received = [pump(), delivered('valve', { jobHistory: history('begun') })];
    const statements = replaceJobTree(received, { withWork, damaged: [] });
    for (const { sql } of statements.filter(({ sql }) => sql.startsWith('INSERT'))) {
      const plan = await query<{ detail: string }>(`EXPLAIN QUERY PLAN ${sql}`);
      const scans = plan.filter(({ detail }) => detail.startsWith('SCAN'));
      expect(scans, sql).toEqual([]);
    }
  });

  it('leaves nothing of the former jobs but the pictures and the list of added jobs', async () => {
    await jobs.replaceJobTree([pump()]);
    await change('ManHour', 'hours', 'work', true);

    await jobs.replaceJobTree([]);

    const tables = await query(
      `SELECT name FROM sqlite_master WHERE type = 'table' AND name LIKE 'job%'`,
    );
    const counts = await Promise.all(
      tables.map(async ({ name }) => [
        name,
        (await query(`SELECT count(*) AS n FROM ${name}`))[0]['n'],
      ]),
    );
    expect(Object.fromEntries(counts.filter(([, count]) => count))).toEqual({
      jobList: 1,
      jobHistoryPicture: 1,
    });
  });

  it('leaves the former jobs as they are when the new ones cannot be stored', async () => {
    await jobs.replaceJobTree([pump()]);
    await query(
      `CREATE TRIGGER full BEFORE INSERT ON jobJobGroup BEGIN SELECT RAISE(ABORT, 'disk full'); END`,
    );
    const valve = delivered('valve', { jobGroups: [{ guid: 'group', jobGuid: 'valve' }] });
    await expect(jobs.replaceJobTree([valve])).rejects.toThrow('disk full');
    expect(guidsOf(await jobs.getAll())).toEqual(['pump']);
    expect(guidsOf(await jobs.getResources({ guid: 'pump' } as JobEntity))).toEqual(['planned']);
  });

  it('keeps the work that the server does not have yet', async () => {
    const closed = { jobLists: [{ guid: 'closed', name: 'Week 11' }] };
    const groups = [{ guid: 'group of gone', jobGuid: 'gone' }];
    await jobs.replaceJobTree([
      pump(),
      delivered('gone', { ...closed, jobHistory: history('late'), jobGroups: groups }),
      delivered('gone main', closed),
      delivered('gone sub', { mainJobGuid: 'gone main', jobHistory: history('late too') }),
      delivered('unlisted', { ...closed, jobHistory: history('open') }),
      delivered('done', { jobLists: [{ guid: 'old', name: 'Week 10' }] }),
    ]);
    await query(`UPDATE jobHistoryResource SET manhour = 4 WHERE guid = 'hours'`);
    await change('ManHour', 'hours', 'work');
    await change('Remarks', 'note', 'late');
    await change('Remarks', 'another note', 'late too');
    await change('Remarks', 'third note', 'open');
    await makeJob('mine', { resources: [{ guid: 'me', jobGuid: 'mine' }] });
    await change('CreateJob', 'mine');

    const unlisted = delivered('unlisted', { jobLists: [], jobHistory: history('open') });
    await jobs.replaceJobTree([pump(), delivered('valve'), unlisted]);

    const kept = ['gone', 'gone main', 'gone sub', 'mine', 'pump', 'unlisted', 'valve'];
    expect(guidsOf(await jobs.getAll())!.sort()).toEqual(kept);
    const booked = await TestBed.inject(JobHistoryDatabaseService).getResources(
      history('work') as unknown as JobHistoryEntity,
    );
    expect(booked).toMatchObject([{ manhour: 4, apiManhour: 2.5 }]);
    expect(guidsOf(await jobs.getByJobList({ guid: 'list' } as JobListEntity))).toEqual([
      'valve',
      'pump',
    ]);
    // What the server lists no longer stands where the user knows it.
    expect(guidsOf(await jobs.getByJobList({ guid: 'closed' } as JobListEntity))!.sort()).toEqual([
      'gone',
      'gone main',
      'unlisted',
    ]);
    const lists = await TestBed.inject(JobListDatabaseService).getAll();
    expect(lists.flatMap(({ name }) => name ?? []).sort()).toEqual(['Week 11', 'Week 12']);
    expect(guidsOf(await jobs.getJobGroups({ guid: 'gone' } as JobEntity))).toEqual([
      'group of gone',
    ]);
    expect(await jobs.getByGuid('mine')).toMatchObject({ jobLists: [{}] });
    expect(guidsOf(await jobs.getResources({ guid: 'mine' } as JobEntity))).toEqual(['me']);
  });

  it('takes all that the server tells of a job but what the user has changed on it', async () => {
    const turn = (isNext: boolean) => ({ isPartOfJobSequence: true, jobSequenceIsNextJob: isNext });
    const [first, next] = [
      { ...turn(true), jobSequenceNextJobGuid: 'next', jobHistory: history('work') },
      turn(false),
    ];
    const moved = { gpsLatitude: 1, gpsLongitude: 1 };
    await jobs.replaceJobTree([
      delivered('first', first),
      delivered('next', next),
      delivered('moved', moved),
    ]);
    await query(`UPDATE job SET jobSequenceIsNextJob = guid = 'next' WHERE guid <> 'moved'`);
    await query(`UPDATE jobHistory SET status = 'Final'`);
    await query(`UPDATE job SET gpsLatitude = 2 WHERE guid = 'moved'`);
    await change('Finalized', 'work', 'first');
    await change('JobGPSCoordinate', 'component', 'moved');

    const news = { text: 'STOP. Valve is under pressure', nextDate: '2027-01-09T00:00:00.000Z' };
    const remarks = [{ guid: 'remark', text: 'Wait for me' }];
    await jobs.replaceJobTree([
      delivered('first', {
        ...first,
        ...news,
        jobHistory: history('work', { responses: remarks }),
      }),
      delivered('next', { ...next, ...news }),
      delivered('moved', { ...moved, ...news, gpsLongitude: 3 }),
    ]);
    const read = (guid: string) => jobs.getByGuid(guid);
    expect(await read('first')).toMatchObject({
      ...news,
      jobSequenceIsNextJob: false,
      jobHistory: { status: 'Final' },
    });
    expect(await read('next')).toMatchObject({ ...news, jobSequenceIsNextJob: true });
    expect(await read('moved')).toMatchObject({ ...news, gpsLatitude: 2, gpsLongitude: 1 });
    expect(await query('SELECT text FROM jobHistoryResponse')).toEqual([{ text: 'Wait for me' }]);
  });

  it('keeps with a job that stays what was registered on it', async () => {
    const done = history('work', { resources: [{ guid: 'hours', manhour: 3 }] });
    const sub = { mainJobGuid: 'pump', jobHistory: history('work on sub') };
    await jobs.replaceJobTree([
      delivered('pump', { jobHistory: done }),
      delivered('sub', sub),
      delivered('damaged', { jobHistory: history('more work') }),
    ]);
    await change('ComponentGPSCoordinate', 'component', 'sub');
    await jobs.replaceJobTree([], ['damaged']);
    const stored = await query('SELECT guid, jobHistoryGuid FROM job ORDER BY guid');
    expect(stored.map(({ jobHistoryGuid }) => jobHistoryGuid)).toEqual([
      'more work',
      'work',
      'work on sub',
    ]);
    expect(await query('SELECT guid FROM jobHistory')).toHaveLength(3);
    expect(await query('SELECT manhour FROM jobHistoryResource')).toEqual([{ manhour: 3 }]);
    expect(guidsOf(await jobs.getByJobList({ guid: 'list' } as JobListEntity))!.sort()).toEqual([
      'damaged',
      'pump',
    ]);
  });

  it('does not keep a sent registration for a picture that still waits', async () => {
    await jobs.replaceJobTree([delivered('pump', { jobHistory: history('made here') })]);
    await change('Images', 'photo', 'made here');
    await jobs.replaceJobTree([delivered('pump', { jobHistory: history('of the server') })]);
    expect((await jobs.getByGuid('pump'))?.jobHistoryGuid).toBe('of the server');
  });

  it('keeps the file of a picture that comes back from the server', async () => {
    await TestBed.inject(JobHistoryPictureDatabaseService).updateOrInsertEntity(
      Object.assign(new JobHistoryPictureEntity(), {
        guid: 'photo',
        parentGuid: 'work',
        fileLocation: 'app/files/a.jpg',
        uploaded: true,
      }),
    );
    await jobs.replaceJobTree([pump()]);
    expect(
      await query('SELECT fileLocation, uploaded, jobHistoryGuid FROM jobHistoryPicture'),
    ).toEqual([{ fileLocation: 'app/files/a.jpg', uploaded: 1, jobHistoryGuid: 'work' }]);
  });
});

describe('search', () => {
  const componentGuid = 'AAAA-1';

  beforeEach(async () => {
    await TestBed.inject(ComponentDatabaseService).updateOrInsertEntities([
      { guid: componentGuid, qrCode: 'Label-7' },
    ] as never[]);
    await jobs.replaceJobTree([
      delivered('a', {
        name: `Pump "X" of O'Brien`,
        jobNo: 'J-12',
        componentGuid,
        componentNo: 'C1',
      }),
      delivered('b', {
        name: 'Αντλία 100%',
        jobNo: 'J-13',
        mainJobGuid: 'a',
        nextDate: '2024-01-02',
      }),
      delivered('c', { name: 'Valve', jobNo: null, nextDate: '2024-01-01', jobLists: [] }),
    ]);
  });

  it.each([
    ['pump 12', ['a']],
    ['pump 13', []],
    [`o'brien`, ['a']],
    ['"x"', ['a']],
    ['Αντλία', ['b']],
    ['p_mp', ['a']],
    [`'; DROP TABLE job; --`, []],
    ['', ['a', 'b']],
    ['   ', ['a', 'b']],
    ['aaaa-1', ['a']],
  ])('finds by the text <%s>', async (text, expected) => {
    const found = guidsOf(await jobs.searchLike(text))!;
    expect(found.sort()).toEqual([...expected].sort());
  });

  it.each([
    ['c1', ['a']],
    ['label-7', ['a']],
    ['cpaaaa-1', ['a']],
    ['CPaaaa-1', []],
    ['cpC1', ['a']],
  ])('finds by the scanned code <%s>', async (code, expected) => {
    expect(guidsOf(await jobs.searchLike(code, undefined, true))).toEqual(expected);
  });

  it('finds main jobs alone within a list', async () => {
    expect((await jobs.searchLikeOnJobList('J-1', 'list')).guids).toEqual(['a']);
    expect((await jobs.searchLikeOnJobList('c1', 'other list', true)).guids).toEqual([]);
  });

  it('lists the main jobs of a list by due date, those without one first', async () => {
    await jobs.replaceJobTree([
      delivered('late', { nextDate: '2024-02-01' }),
      delivered('none'),
      delivered('soon', { nextDate: '2024-01-01', jobHistory: history('h') }),
      delivered('sub', { mainJobGuid: 'soon' }),
    ]);
    const list = { guid: 'list' } as JobListEntity;
    expect([...(await jobs.getCountsByJobList())]).toEqual([['list', 3]]);
    const found = await jobs.getByJobList(list);
    expect(guidsOf(found)).toEqual(['none', 'soon', 'late']);
    expect(found[1].jobHistory).toMatchObject({ guid: 'h', status: 'Open' });
  });
});

describe('jobs nearby', () => {
  const here = calculateCoordinatesSINCOS(55, 12);

  it('come nearest first, by their own position or that of their component', async () => {
    await jobs.replaceJobTree([
      delivered('far', { gpsLatitude: 40, gpsLongitude: 12 }),
      delivered('here late', { gpsLatitude: 55, gpsLongitude: 12, nextDate: '2024-02-01' }),
      delivered('here', {
        gpsLatitude: 10,
        componentGPSLatitude: 55,
        componentGPSLongitude: 12,
        nextDate: '2024-01-01',
      }),
      delivered('nowhere', { gpsLatitude: 55 }),
      delivered('sub', { gpsLatitude: 55, gpsLongitude: 12, mainJobGuid: 'here' }),
    ]);
    const found = await jobs.getAllWithCoordinates(here);
    expect(guidsOf(found)).toEqual(['here', 'here late', 'far']);
    expect(found[0].pointDistance).toBeCloseTo(1);
    expect(guidsOf(await jobs.searchLikeAllWithCoordinates(here, 'late'))).toEqual(['here late']);
  });

  it.each([
    ['40 km to the east', 55, 12.627, 40],
    ['across the pole', 55, -168, 7783],
    ['on the other side of the earth', -55, -168, 20015],
  ])('are as far away as they are: %s', async (_, gpsLatitude, gpsLongitude, kilometres) => {
    await jobs.replaceJobTree([delivered('job', { gpsLatitude, gpsLongitude })]);
    const [job] = await jobs.getAllWithCoordinates(here);
    for (const closeness of [
      job.pointDistance!,
      getPointDistance(here, (await jobs.getByGuid('job'))!),
    ]) {
      expect(Math.acos(closeness) * 6371).toBeCloseTo(kilometres, -1);
    }
  });
});

describe('what is to be sent', () => {
  it('selects new jobs and jobs whose coordinates were changed, each once', async () => {
    await jobs.updateOrInsertEntities(
      [
        { guid: 'new', createStatus: JobCreateStatus.New },
        { guid: 'new deleted', createStatus: JobCreateStatus.New, deleted: true },
        { guid: 'moved', jobNo: '7' },
        { guid: 'moved before its number is known' },
        { guid: 'moved and sent', jobNo: '8' },
        { guid: 'component moved', componentNo: 'C1', componentGPSLatitude: 55.5 },
      ].map((values) => Object.assign(new JobEntity(), values)),
    );
    await change('JobGPSCoordinate', 'component', 'moved');
    await change('JobGPSCoordinate', 'component', 'moved');
    await change('JobGPSCoordinate', 'component', 'moved before its number is known');
    await change('JobGPSCoordinate', 'component', 'moved and sent', true);
    await change('ComponentGPSCoordinate', 'component', 'component moved');
    expect(guidsOf(await jobs.getJobsToSubmit())).toEqual(['new', 'moved']);
    expect(await jobs.getJobsWithUpdatedComponentGpsCoordinates()).toMatchObject([
      { guid: 'component moved', componentNo: 'C1', componentGPSLatitude: 55.5 },
    ]);
  });

  it('moves a sent job with its parts and lists to the guid of the server', async () => {
    await makeJob('mine', {
      resources: [{ guid: 'me', jobGuid: 'mine' }],
      documents: [{ guid: 'photo', parentGuid: 'mine' }],
    });
    await jobs.batch(describeArrival('mine', 'server'));
    const sent = (await jobs.getByGuid('server'))!;
    expect(sent).toMatchObject({
      createStatus: 3,
      createdOnClient: false,
      jobLists: [{ guid: UNSYNCED_JOB_LIST_GUID }],
    });
    expect(guidsOf(await jobs.getResources(sent))).toEqual(['me']);
    expect(await jobs.getDocuments(sent)).toMatchObject([{ guid: 'photo', parentGuid: 'server' }]);
  });

  it('selects the pictures of new jobs whose file is on the device alone, until they are uploaded', async () => {
    const { connection } = BaseDatabaseEntity;
    const ofJob = (jobGuid: string) => ({ jobGuid, parentGuid: jobGuid });
    const documents = [
      { guid: 'photo', ...ofJob('new'), fileLocation: 'a.jpg', unitGuid: 'unit' },
      { guid: 'server', ...ofJob('new') },
      { guid: 'deleted', ...ofJob('new'), fileLocation: 'b.jpg', markDeleted: true },
      { guid: 'sent', ...ofJob('new'), fileLocation: 'c.jpg', uploaded: true },
      { guid: 'left behind', ...ofJob('sent'), fileLocation: 'd.jpg' },
    ];
    await query(`INSERT INTO job (guid, createStatus) VALUES ('new', 2), ('sent', 3)`);
    await connection.getRepository(JobDocumentLinkEntity).insert(documents);
    await query(`INSERT INTO unit (guid, unitNo) VALUES ('unit', 'U1')`);
    const pictures = TestBed.inject(JobDocumentLinkDatabaseService);
    const [photo, ...others] = await pictures.getJobDocumentsForSubmit();
    expect(photo).toMatchObject({ guid: 'photo', unit: { unitNo: 'U1' } });
    expect(others).toEqual([]);
    await pictures.markAsUploaded(photo, 'of the server');
    expect(await pictures.getJobDocumentsForSubmit()).toEqual([]);
  });
});
