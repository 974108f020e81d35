import { TestBed } from '@angular/core/testing';
import english from '@/assets/i18n/en.json';
import { JobEntity } from '@/job/Job/model/job.entity';
import { JobService } from '@/job/Job/services/job.service';
import { JobHistoryEntity } from '@/job/JobHistory/model/job-history.entity';
import { JobHistoryService } from '@/job/JobHistory/services/job-history.service';
import { LicenseEntity } from '@/shared/license/model/license.entity';
import { LicenseDatabaseService } from '@/shared/license/services/license-database.service';
import { BaseDatabaseEntity } from '@/shared/services/base-database-entity.service';
import { createTestApp } from '@/testing/test-app';
import { query } from '@/testing/test-database';
import type { ChangeType } from '../model/change-log.entity';
import { ChangeLogService } from './change-log.service';
import { ChangesService } from './changes.service';

describe('discarding a refused change', () => {
  let changeLog: ChangeLogService;

  beforeEach(async () => {
    await createTestApp();
    await TestBed.inject(LicenseDatabaseService).updateOrInsertEntity(
      Object.assign(new LicenseEntity(), { kolvaneVersion: '5.15.32' }),
    );
    changeLog = TestBed.inject(ChangeLogService);
    const changes: [changeType: ChangeType, objectGuid: string, primaryReferenceGuid?: string][] = [
      ['Activated', 'history', 'job'],
      ['Finalized', 'history', 'job'],
      ['ManHour', 'hours', 'history'],
      ['ManHour', 'other hours', 'history'],
      ['JobGPSCoordinate', 'component', 'job'],
      ['ComponentGPSCoordinate', 'component', 'job'],
      ['ComponentGPSCoordinate', 'moved by new job', 'new job'],
      ['CreateJob', 'new job', 'new history'],
      ['CreateJobFinalized', 'new history', 'new job'],
      ['Remarks', 'new remark', 'new history'],
    ];
    for (const [changeType, objectGuid, primary] of changes) {
      await changeLog.updateOrInsertEntity(
        changeLog.createChangeLog(objectGuid, changeType, changeType, primary),
      );
    }
    await query(`INSERT INTO component (guid, gpsLatitude, gpsLongitude)
      VALUES ('component', 55, 8), ('moved by new job', 55, 8)`);
    await TestBed.inject(JobHistoryService).updateOrInsertEntity(
      Object.assign(new JobHistoryEntity(), { guid: 'new history' }),
    );
    await TestBed.inject(JobService).updateOrInsertEntity(
      Object.assign(new JobEntity(), { guid: 'new job', jobHistoryGuid: 'new history' }),
    );
    await query(`INSERT INTO jobDocumentLink (guid, parentGuid, jobGuid, fileLocation)
      VALUES ('photo', 'new job', 'new job', 'a.jpg')`);
  });

  afterEach(() => BaseDatabaseEntity.connection.destroy());

  it.each([
    { discarded: 'ManHour of hours', alsoGone: [], left: ['new job', 'new history'] },
    { discarded: 'Finalized of history', alsoGone: [], left: ['new job', 'new history'] },
    {
      discarded: 'Activated of history',
      alsoGone: ['Finalized of history', 'ManHour of hours', 'ManHour of other hours'],
      left: ['new job', 'new history'],
    },
    { discarded: 'JobGPSCoordinate of component', alsoGone: [], left: ['new job', 'new history'] },
    {
      discarded: 'ComponentGPSCoordinate of component',
      alsoGone: [],
      left: ['new job', 'new history'],
      askedAnew: ['component'],
    },
    {
      discarded: 'CreateJobFinalized of new history',
      alsoGone: ['Remarks of new remark'],
      left: ['new job'],
    },
    {
      discarded: 'CreateJob of new job',
      alsoGone: [
        'ComponentGPSCoordinate of moved by new job',
        'CreateJobFinalized of new history',
        'Remarks of new remark',
      ],
      left: [] as string[],
      askedAnew: ['moved by new job'],
    },
  ])(
    '$discarded takes along only $alsoGone',
    async ({ discarded, alsoGone, left, askedAnew = [] }) => {
      const nameOf = (change: { changeType: ChangeType; objectGuid: string }) =>
        `${change.changeType} of ${change.objectGuid}`;
      const before = await changeLog.getPendingChanges();
      const refused = before.find((change) => nameOf(change) === discarded)!;

      await TestBed.inject(ChangesService).discard(refused);

      const after = (await changeLog.getPendingChanges()).map(nameOf);
      const gone = before.map(nameOf).filter((name) => !after.includes(name));
      expect(gone.sort()).toEqual([discarded, ...alsoGone].sort());
      const records = [
        ...(await TestBed.inject(JobService).getAll()),
        ...(await TestBed.inject(JobHistoryService).getAll()),
      ];
      expect(records.map(({ guid }) => guid)).toEqual(left);
      const resetList = await changeLog.getAllChangeRequstObjects();
      expect(resetList.map(({ objectGuid }) => objectGuid)).toEqual(askedAnew);
      // Another new job would move the component there after all.
      const forgotten = await query('SELECT guid FROM component WHERE gpsLatitude IS NULL');
      expect(forgotten.map(({ guid }) => guid)).toEqual(askedAnew);
      const pictures = await query('SELECT guid FROM jobDocumentLink');
      expect(pictures).toHaveLength(left.includes('new job') ? 1 : 0);
    },
  );

  it('opens a job again whose finalization the server refuses, so that its hours can be sent', async () => {
    const histories = TestBed.inject(JobHistoryService);
    await histories.updateOrInsertEntity(
      Object.assign(new JobHistoryEntity(), { guid: 'history', status: 'Final' }),
    );
    const changes = await changeLog.getPendingChanges();
    const refused = changes.find(({ changeType }) => changeType === 'Finalized')!;
    await TestBed.inject(ChangesService).discard(refused);
    expect(await histories.getByGuidComplete('history')).toMatchObject({ status: 'Open' });
  });

  it('takes the entry away with its change, and gives back what the server has', async () => {
    await query(`INSERT INTO jobHistoryResource (guid, manhour, apiManhour, createdOnClient)
      VALUES ('hours', 4, 2.5, 0), ('other hours', 3, NULL, 1)`);
    await query(`INSERT INTO jobHistoryResponse (guid, text, createdOnClient)
      VALUES ('new remark', 'Leaks', 1)`);
    for (const change of await changeLog.getPendingChanges()) {
      if (!/ours|remark/.test(change.objectGuid)) continue;
      await TestBed.inject(ChangesService).discard(change);
    }
    expect(await query('SELECT guid, manhour FROM jobHistoryResource')).toEqual([
      { guid: 'hours', manhour: 2.5 },
    ]);
    expect(await query('SELECT guid FROM jobHistoryResponse')).toEqual([]);
  });

  it('shows what the office would lack without a change', async () => {
    await query(`INSERT INTO jobHistory (guid) VALUES ('history')`);
    await query(
      `INSERT INTO jobHistoryResource (guid, jobHistoryGuid, resourceName, manhour, apiManhour)
        VALUES ('hours', 'history', 'Maria', 4, 2.5), ('other hours', 'history', 'Jens', 1, 3),
          ('booked', 'history', 'Ole', 2, 2)`,
    );
    await query(
      `INSERT INTO jobHistoryResponse (guid, jobHistoryGuid, userName, text)
        VALUES ('new remark', 'new history', 'Maria', 'Leaks')`,
    );
    await query(`UPDATE job SET text = 'Drips', componentNo = '601' WHERE guid = 'new job'`);
    const changes = TestBed.inject(ChangesService);
    const shown = new Map<string, unknown>();
    for (const change of await changeLog.getPendingChanges()) {
      shown.set(`${change.changeType} of ${change.objectGuid}`, await changes.describeWork(change));
    }
    const hours = [
      { name: 'Maria', day: null, manhour: 1.5 },
      { name: 'Jens', day: null, manhour: -2 },
    ];
    const remark = { name: 'Maria', text: 'Leaks' };
    expect(Object.fromEntries(shown)).toMatchObject({
      'Finalized of history': hours,
      'ManHour of other hours': [hours[1]],
      'Remarks of new remark': [remark],
      'CreateJob of new job': [{ name: '601', text: 'Drips' }, { picture: 'a.jpg' }, remark],
      'ComponentGPSCoordinate of component': [],
    });
  });

  it('warns before a beginning is given up on which work is registered', async () => {
    const changes = TestBed.inject(ChangesService);
    const warnings = async () => {
      const warned = [];
      for (const change of await changeLog.getPendingChanges()) {
        if (await changes.takesWorkAlong(change)) warned.push(change.changeType);
      }
      return warned.sort();
    };
    await query(`INSERT INTO jobHistory (guid) VALUES ('history')`);
    await query('UPDATE jobHistory SET createdOnClient = 1');
    expect(await warnings()).toEqual([]);
    await query(`INSERT INTO jobHistoryResponse (guid, jobHistoryGuid, text)
      VALUES ('remark', 'new history', 'Leaks'), ('another', 'history', 'Drips')`);
    expect(await warnings()).toEqual(['Activated', 'CreateJob', 'CreateJobFinalized']);
  });

  it('has a name for each kind', () => {
    const kinds = Object.keys(TestBed.inject(ChangesService)['owners']);
    expect(Object.keys(english.ChangeType)).toEqual(expect.arrayContaining(kinds));
  });
});
