import { TestBed } from '@angular/core/testing';
import { ChangesService } from '@/shared/changeLog/services/changes.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import { JobEntity } from '../model/job.entity';
import { JobService } from './job.service';

describe('a job goes its way', () => {
  let jobs: JobService;

  beforeEach(async () => {
    await createTestApp();
    jobs = TestBed.inject(JobService);
    await query(`INSERT INTO unit (guid, unitNo, MarkedForSynchronization) VALUES ('u', '1', 1)`);
    await query(
      `INSERT INTO user (guid, userNo, name, unitGuid, loggedIn) VALUES ('me', 'E-01', 'Maria', 'u', 1)`,
    );
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  const store = async (guid: string, values: Partial<JobEntity> = {}) => {
    const job = Object.assign(new JobEntity(), { guid, unitGuid: 'u', jobNo: guid, name: 'Pump' });
    await jobs.updateOrInsertEntity(Object.assign(job, values));
  };
  const read = async (guid: string) => (await jobs.getByGuid(guid))!;
  const activate = async (guid: string) => jobs.activate(await read(guid));
  const finalize = async (guid: string, date = new Date(2026, 5, 3)) =>
    jobs.finalizeJob(await read(guid), date);
  const statusOf = async (...guids: string[]) => {
    const found = await Promise.all(guids.map(read));
    return found.map(({ status }) => status);
  };
  /** What the server is to hear, such as "Activated 1 - Pump". */
  const changes = async () => {
    const rows = await query(
      `SELECT changeLog.changeType, displayName FROM changeLog
        JOIN job ON job.guid = primaryReferenceGuid AND jobHistoryGuid = objectGuid
        WHERE synced = 0 ORDER BY changeLog.rowid`,
    );
    return rows.map((row) => `${row['changeType']} ${row['displayName']}`);
  };

  it('is activated once, however often that is asked for', async () => {
    await store('1');
    const [first, second] = [await read('1'), await read('1')];
    await Promise.all([jobs.activate(first), jobs.activate(second)]);
    await activate('1');
    expect(await changes()).toEqual(['Activated 1 - Pump']);
    expect(await query('SELECT COUNT(*) AS count FROM jobHistory')).toEqual([{ count: 1 }]);
    expect((await read('1')).jobHistory).toMatchObject({ createdOnClient: true, unitGuid: 'u' });
    expect(second.jobHistory?.guid).toBe(first.jobHistory?.guid);
  });

  it.each([true, false])('takes over what the unit wants taken over: %s', async (isWanted) => {
    await query(
      `INSERT INTO options (guid, unitGuid, registerHoursOverDays,
          transferResourceEstimateFromJobToJobHistory, jobCopyTextToRemarkOnHistory)
        VALUES ('o', 'u', ${isWanted}, ${isWanted}, ${isWanted})`,
    );
    await store('1', { text: 'Check the seal' });
    await query(
      `INSERT INTO jobResource (guid, jobGuid, resourceNo, manHours)
        VALUES ('a', '1', 'A', 2), ('b', '1', 'B', 2)`,
    );
    await activate('1');
    const { resources, responses } = (await read('1')).jobHistory!;
    const hours = resources!.map(({ resourceNo, manhour, resourceDoneDate }) => [
      resourceNo,
      manhour,
      !!resourceDoneDate,
    ]);
    const remarks = responses!.map(({ text, deleted, userNo }) => [text, deleted, userNo]);
    const expected = {
      hours: [
        ['A', null, true],
        ['B', null, true],
      ],
      remarks: [['Check the seal', false, 'E-01']],
    };
    expect({ hours, remarks }).toEqual(isWanted ? expected : { hours: [], remarks: [] });
  });

  it('takes its sub-jobs along, also one that nobody has started', async () => {
    await store('main', { isMainJob: true });
    await store('b', { mainJobGuid: 'main', jobOrder: 2 });
    await store('a', { mainJobGuid: 'main', jobOrder: 1 });
    await activate('b');
    await activate('main');
    expect(await statusOf('main', 'a', 'b')).toEqual(['Activated', 'Activated', 'Activated']);

    await store('late', { mainJobGuid: 'main', jobOrder: 3 });
    await finalize('main');
    expect(await statusOf('main', 'a', 'b', 'late')).toEqual(Array(4).fill('Finalized'));
    const { doneDate } = (await read('late')).jobHistory!;
    expect(doneDate).toBe('2026-06-03T00:00:00.000Z');
    expect(await changes()).toEqual([
      'Activated b - Pump',
      'Activated main - Pump',
      'Activated a - Pump',
      'Finalized main - Pump',
      'Finalized a - Pump',
      'Finalized b - Pump',
      'Activated late - Pump',
      'Finalized late - Pump',
    ]);
  });

  it('stays as it was when one of its sub-jobs cannot be stored', async () => {
    await store('main', { isMainJob: true });
    await store('sub', { mainJobGuid: 'main' });
    await query(
      `CREATE TRIGGER full BEFORE UPDATE ON job WHEN NEW.guid = 'sub'
        BEGIN SELECT RAISE(ABORT, 'full'); END`,
    );
    await expect(activate('main')).rejects.toThrow('full');
    expect(await statusOf('main', 'sub')).toEqual(['NotActivated', 'NotActivated']);
    expect(await query('SELECT * FROM changeLog')).toEqual([]);
  });

  it.each([
    { next: 'b', isFinal: false, expected: [false, true] },
    { next: 'b', isFinal: true, expected: [true, true] },
    { next: 'unknown', isFinal: false, expected: [true, false] },
  ])(
    'lets the next of its sequence begin: $next, $isFinal',
    async ({ next, isFinal, expected }) => {
      const inSequence = { isPartOfJobSequence: true, jobSequenceNextJobGuid: next };
      await store('a', { ...inSequence, jobSequenceIsNextJob: true });
      await store('b', { isPartOfJobSequence: true, jobSequenceIsNextJob: false });
      if (isFinal) await finalize('b');
      await activate('a');
      await finalize('a');
      await finalize('a');
      const flags = [await read('a'), await read('b')].map((job) => job.jobSequenceIsNextJob);
      expect(flags).toEqual(expected);
      expect(
        (await changes()).filter((change: string) => change === 'Finalized a - Pump'),
      ).toHaveLength(1);
    },
  );

  it.each([
    { givenUp: 'Finalized', begins: false, expected: [true, false], after: [false, true] },
    { givenUp: 'Activated', begins: false, expected: [true, false], after: [false, true] },
    // What has begun goes on.
    { givenUp: 'Finalized', begins: true, expected: [true, true], after: [false, true] },
  ])(
    'has the turn in its sequence again without its end: $givenUp, $begins',
    async ({ givenUp, begins, expected, after }) => {
      const first = { jobSequenceNextJobGuid: 'b', jobSequenceIsNextJob: true };
      await store('a', { isPartOfJobSequence: true, ...first });
      await store('b', { isPartOfJobSequence: true, jobSequenceIsNextJob: false });
      const turns = async () =>
        [await read('a'), await read('b')].map((job) => job.jobSequenceIsNextJob);
      await activate('a');
      await finalize('a');
      if (begins) await activate('b');

      const changes = await TestBed.inject(ChangesService).getUnsyncedChanges();
      const refused = changes.find(({ changeType }) => changeType === givenUp)!;
      await TestBed.inject(ChangesService).discard(refused.changeObject!);
      expect(await turns()).toEqual(expected);

      await finalize('a');
      expect(await turns()).toEqual(after);
    },
  );
});
